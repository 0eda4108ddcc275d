import { endpoint } from './endpoint'

/** The version of the client that the mall has published last. */
export interface AppUpdateConfig {
  /** "2.10.0" */
  version: string
  /** The systems it is for: "android", "ios". */
  platform?: string[]
  update_url: string
  package_name: string
  apple_id: string
  /** 1: the old one may not be kept. */
  is_forced_update: number | string
  icon_url: string
  /** 1: a package to download; 2: a page; 3: the app market. */
  android_download_way: number | string
  /** What is new; a line feed, also one written as \\n, begins a paragraph. */
  description: string
}

export const appupdate = {
  appupdate_config: endpoint<void, AppUpdateConfig | null>('plugin/app_update/api/index/get-config'),
}
