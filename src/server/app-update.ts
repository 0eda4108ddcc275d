import { endpoint } from './endpoint'

/** The latest published version of the client. */
export interface AppUpdateConfig {
  /** "2.10.0" */
  version: string
  /** The supported systems: "android", "ios". */
  platform?: string[]
  update_url: string
  package_name: string
  apple_id: string | number
  /** 1: the update is mandatory. */
  is_forced_update: number
  icon_url: string
  /** 1: a package to download; 2: a page; 3: the app market. */
  android_download_way: number | string
  /** What has changed. Paragraphs are separated by a line feed, or by a backslash and an "n". */
  description: string
}

/** What the `address` of an `Edition` leads to: a page, or a package to install. */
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
  /** What has changed. */
  remark: string
  /** 0: the update is optional. */
  compulsive: number | string
}

export const checkEdition = endpoint<{ version_number: string }, Edition>('api/edition/check-edition')

export const appVersionApi = {
  latest: endpoint<void, AppUpdateConfig | null>('plugin/app_update/api/index/get-config'),
}
