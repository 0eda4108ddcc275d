import { endpoint } from './endpoint'

/** The version of the client that the mall has published last. */
export interface AppUpdateConfig {
  /** "2.10.0" */
  version: string
  /** The systems it is for: "android", "ios". */
  platform?: string[]
  update_url: string
  package_name: string
  apple_id: string | number
  /** 1: the old one may not be kept. */
  is_forced_update: number
  icon_url: string
  /** 1: a package to download; 2: a page; 3: the app market. */
  android_download_way: number | string
  /** What is new; a line feed, also one written as \\n, begins a paragraph. */
  description: string
}

/** `address` leads to a page, or to a package to install. */
export const EditionType = { page: 0, package: 1 } as const

/** The answer to the about page's check for a newer client. */
export interface Edition {
  /** 1: there is a newer client. */
  status: number
  version_number: string
  /** An `EditionType`. */
  type: number
  address: string
  /** SHA-256 of the package, in hexadecimal. Packages without it aren't installed. */
  sha256?: string
  remark: string
  /** 0: the member may decline. */
  compulsive: number | string
}

export const checkEdition = endpoint<{ version_number: string }, Edition>('api/edition/check-edition')

export const appVersionApi = {
  latest: endpoint<void, AppUpdateConfig | null>('plugin/app_update/api/index/get-config'),
}
