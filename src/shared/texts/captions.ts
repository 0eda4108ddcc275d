import type { Captions } from '@/server/mall'
import { mallConfig } from '@/session/mall-config'
import { told } from './told'

const tables = {
  area: 'area_customize_name_data',
  boss: 'boss_customize_name_data',
  agent: 'agent_customize_name_data',
  distribution: 'distribution_customize_name_data',
  promotion: 'promotion_center_data',
} as const

/** The words of one of the mall's programmes: its own where it has set any. */
export function captionsOf(from: keyof typeof tables | (() => Captions | null | undefined)) {
  const table = () => (typeof from === 'string' ? mallConfig.value?.get_text?.[tables[from]] : from()) ?? {}
  const words = {
    /** The mall's caption for `key`, else the page's. */
    caption: (key: string, own: string) => table()[key] || own,
    /** What stands behind amounts; the mall may want nothing there. */
    get unit() {
      const { element, element_checked } = table()
      return isSet(element_checked) ? '' : element || '元'
    },
    /** A sum with its unit; nothing for one that the mall left out. */
    inUnit: (sum: number | string | undefined) => told`${sum}` && `${sum}${words.unit}`,
  }
  return words
}

const isSet = (flag: unknown) => Boolean(flag) && flag !== '0' && flag !== 'false'
