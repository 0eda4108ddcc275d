import { RadarSpan } from '@/server/business-card'

/** The time spans behind the tabs "7天", "15天" and "30天". */
export const RECENT_SPANS = [RadarSpan.days7, RadarSpan.days15, RadarSpan.days30]
