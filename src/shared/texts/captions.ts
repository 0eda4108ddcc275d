import type { Captions } from '@/server/mall'
import { mallConfig } from '@/session/mall-config'
import { unlessMissing } from './unless-missing'

/** The mall's captions for each programme: fields of its configuration. */
const tables = {
  area: 'area_customize_name_data',
  boss: 'boss_customize_name_data',
  agent: 'agent_customize_name_data',
  distribution: 'distribution_customize_name_data',
  promotion: 'promotion_center_data',
} as const

/** The captions of a programme, which the mall may have changed. */
export function captionsOf(from: keyof typeof tables | (() => Captions | null | undefined)) {
  const table = () => (typeof from === 'string' ? mallConfig.value?.get_text?.[tables[from]] : from()) ?? {}
  const words = {
    /** The mall's caption for `key`, or the page's own. */
    caption: (key: string, ownCaption: string) => table()[key] || ownCaption,
    /** The unit behind amounts. The mall hides it with `element_checked`. */
    get unit() {
      const { element, element_checked } = table()
      return isSet(element_checked) ? '' : element || '元'
    },
    /** An amount with its unit; empty if the mall has left it out. */
    inUnit: (sum: number | string | undefined) => unlessMissing`${sum}` && `${sum}${words.unit}`,
  }
  return words
}

/** Some malls send switches as texts. */
const isSet = (flag: unknown) => Boolean(flag) && flag !== '0' && flag !== 'false'
