import { type AppUpdateConfig, appVersionApi } from '@/server/app-update'
import { apiRoot } from '@/settings'
import { openSheet } from '@/shell/sheet'
import { showLoadError } from '@/shell/stack'
import { stored } from '@/shell/storage'
import { readReply } from './read-reply'
import { type Envelope, headersOf } from './request'

declare const __VERSION__: string

/** The version of this client. */
export const version = __VERSION__

/** Compares part by part: 2.10.0 is newer than 2.9.0. */
export function isNewer(offered: string, own = version): boolean {
  const ours = own.split('.').map(Number)
  for (const [index, part] of offered.split('.').map(Number).entries())
    if (part !== (ours[index] ?? 0)) return part > (ours[index] ?? 0)
  return false
}

const system = () =>
  /android/i.test(navigator.userAgent) ? 'android' : /iphone|ipad/i.test(navigator.userAgent) ? 'ios' : ''

/** The last version whose download the user has opened: it isn't offered again, installed or not. */
const updated = stored<string>('updated')

const isWebAddress = (text: unknown): text is string => /^https?:\/\//i.test(String(text))

/** `android_download_way` of an app in the app market. */
const APP_MARKET = 3

/** Where this phone gets the app: from its store, or from the mall. */
function sourceOf({ android_download_way, apple_id, package_name, update_url }: AppUpdateConfig) {
  if (system() === 'ios' && apple_id) return `https://apps.apple.com/cn/app/id${encodeURIComponent(apple_id)}`
  if (system() === 'android' && Number(android_download_way) === APP_MARKET && package_name)
    return `market://details?id=${encodeURIComponent(package_name)}`
  return isWebAddress(update_url) ? update_url : undefined
}

/** Runs once at each start: offers a newer client if the mall has published one for this phone. */
export async function offerUpdate() {
  const config = await fetchConfig().catch(() => undefined)
  if (!config?.platform?.includes(system()) || !isNewer(String(config.version))) return
  const { icon_url: icon, description, is_forced_update, version } = config
  const source = sourceOf(config)
  if (!source || updated.get() === version) return
  // Loaded first: `openSheet` drops a sheet if the page changes while it loads, but this one belongs to no page.
  const loadDialog = () => import('@/shell/UpdateDialog.vue')
  if (!(await loadDialog().catch(showLoadError))) return
  if (!(await openSheet(loadDialog, { icon, description, forced: is_forced_update === 1 }))) return
  updated.set(version)
  open(source, '_blank', 'noopener')
}

/** Sent without a login: the answer is the same for every member. */
async function fetchConfig(): Promise<AppUpdateConfig | null> {
  const reply = await fetch(apiRoot + appVersionApi.latest.path, { headers: headersOf() })
  return readReply<Envelope<AppUpdateConfig | null>>(await reply.text()).data
}
