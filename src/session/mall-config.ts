import { computed, reactive, shallowRef, watchEffect } from 'vue'
import { mallApi, type MallConfig } from '@/server/mall'
import { mallId } from '@/settings'
import { appName } from '@/shell/page'
import { HOME, restart } from '@/shell/stack'
import { askMall, Refused } from './request'
import { returnToOwnMall, session } from './session'

/** The mall's configuration; until it has answered, the one stored at the last visit. */
export const mallConfig = shallowRef<MallConfig | undefined>(session.mallConfig.get())

export function keepMallConfig(config: MallConfig) {
  session.mallConfig.set(config)
  mallConfig.value = config
}

/** For a link to another mall that is closed: opens the home page of the client's own mall. */
function leaveClosedMall(error: unknown) {
  const visited = session.mallId.get() ?? mallId
  if (!(error instanceof Refused) || Number(visited) === mallId) return
  returnToOwnMall()
  void restart(HOME)
  void fetchMallConfig()
}

/** The numbers of the latest request, and of the latest one that was answered. */
let asked = 0
let answered = 0
/** True until the latest request is answered. */
export let isLoadingConfig = false

/** Asks for the configuration again; the old one stays until the answer is here. */
export async function fetchMallConfig() {
  const own = ++asked
  isLoadingConfig = true
  const config = await askMall(mallApi.config).catch(leaveClosedMall)
  if (own === asked) isLoadingConfig = false
  // A later request, perhaps to another mall, was answered sooner.
  if (!config || own < answered) return
  answered = own
  keepMallConfig(config)
}

export const mallSetting = computed(() => mallConfig.value?.mall_setting?.setting)

/** The mall's own colours and pictures, where it has some. */
export const colours = computed(() => mallConfig.value?.global_color ?? {})

/** Background and text colour of `branded` title bars. Both or none: one alone could make a title unreadable. */
export const barColours = computed(() => {
  const { navBg, navCol } = colours.value
  return navBg && navCol ? [navBg, navCol] : []
})

watchEffect(() => {
  const name = mallSetting.value?.name
  if (name) appName.value = name
})

const { style } = document.documentElement
watchEffect(() => {
  const [background = '', ink = ''] = barColours.value
  // `textCol` is the colour of the whole theme.
  style.setProperty('--theme', colours.value.textCol || '')
  style.setProperty('--mall-bar', background)
  style.setProperty('--mall-bar-ink', ink)
})

/** The mall's words for balance, points and red packets. */
export const words = reactive({
  balance: computed(() => mallConfig.value?.get_text?.balance_name || '余额'),
  points: computed(() => mallConfig.value?.get_text?.source_name || '积分'),
  redPacket: computed(() => mallConfig.value?.get_text?.red_packet_name || '红包'),
})
