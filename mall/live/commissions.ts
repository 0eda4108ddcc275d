import { programme } from '../programmes.ts'
import { lives } from './lives.ts'

/** A tenth of what viewers buy goes to the anchor of the live in which they began their order. */
export const commissions = programme({
  title: '直播带货佣金',
  kind: 'live',
  shares({ live, buyer }, paid) {
    const by = live && lives().find(({ id }) => id === live)?.by
    return by && by !== buyer ? [{ to: by, kind: live, amount: paid * 0.1 }] : []
  },
})
