import type { PagePath } from './page-path'

export type Query = Record<string, string>
export type Value = string | number | boolean | null | undefined

export interface Address {
  path: string
  query: Query
}

/** Values as a page receives them: as text, and without absent ones. */
export const asQuery = (values: Record<string, Value> = {}): Query =>
  Object.fromEntries(Object.entries(values).flatMap(([key, value]) => (value == null ? [] : [[key, String(value)]])))

/** Decodes a text; one that was never encoded stays as it is. */
export const decoded = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Removes words and signs that stood behind a link: phones take them for a part of it, as in "orderId=12查看物流". */
export const withoutTrailingText = (id: string) => id.replace(/^(\d{1,10})[^\w\n,.:;/-].*$/s, '$1')

/** Reads "/pages/goods/detail?proId=5", also relative to the folder of `from`. A query may hold a whole address. */
export function parseAddress(text: string, from = ''): Address {
  const [, route = '', queryText = ''] = /^([^?]*)\??(.*)$/s.exec(text.trim())!
  const folders = /^\.\.?\//.test(route) ? from.split('/').slice(0, -1) : []
  for (const step of route.split('/')) {
    if (step === '..') folders.pop()
    else if (step && step !== '.') folders.push(step)
  }
  const query: Query = {}
  for (const pair of queryText.split('&')) {
    const [, key = '', value = ''] = /^([^=]*)=?(.*)$/s.exec(pair)!
    if (key) query[decoded(key)] = decoded(value)
  }
  return { path: folders.join('/'), query }
}

export function formatAddress(path: PagePath, values: Record<string, Value> = {}): string {
  const pairs = Object.entries(asQuery(values)).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  return `/${path}${pairs.length ? `?${pairs.join('&')}` : ''}`
}

/** Whether the browser's address bar and history may show a value: ids, and the texts that the page's row names. */
export const isPublic = (key: string, value: string, texts: string[] = []) =>
  /^-?\d{1,10}$/.test(value) || value === '' || texts.includes(key)
