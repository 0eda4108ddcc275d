export interface Stored<T> {
  get: () => T | undefined
  /** False when the browser can't store it. */
  set: (value: T) => boolean
  remove: () => void
}

/** Prefix of all keys, empty at the root: another folder of the same site may have a client, too. */
const folder = location.pathname.replace(/^\/|[^/]*$/g, '')

const keeper =
  (getStorage: () => Storage) =>
  <T>(key: string): Stored<T> => ({
    get() {
      try {
        const text = getStorage().getItem(folder + key)
        return text === null ? undefined : (JSON.parse(text) as T)
      } catch {
        return undefined
      }
    },
    set(value) {
      try {
        getStorage().setItem(folder + key, JSON.stringify(value))
        return true
      } catch {
        return false
      }
    },
    remove() {
      try {
        getStorage().removeItem(folder + key)
      } catch {
        // Storage is blocked, so nothing is there.
      }
    },
  })

/** A value in the browser's storage. It is stored as JSON; one that can't be read counts as absent. */
export const stored = keeper(() => localStorage)

/** A value that only this tab has, such as one that a page hands to the next. */
export const storedInTab = keeper(() => sessionStorage)

/**
 * All that the tabs which were left last have stored, each under the id of its page in front: see keep-tab.ts. A login
 * removes it: in a full storage it could take up the room for the token.
 */
export const leftTab = stored<Record<number, object>>('tab')

/**
 * A stored text or number. Another client at this address may have a record under the same key: that counts as absent.
 */
export function storedTextOrNumber<T extends string | number>(key: string): Stored<T> {
  const value = stored<T>(key)
  const get = () => {
    const word = value.get()
    return typeof word === 'object' ? undefined : word
  }
  return { ...value, get }
}

/** Keys that stay when the member changes. All others belong to the member. */
const KEPT = [
  'member',
  'mall_id',
  'mall_config',
  // The layout of the user centre.
  'initMenus',
  // The member whose link led here, where it was shared, and the contest that a purchase counts for.
  'pid',
  'source',
  'contest',
  // The place around which the user looks for stores.
  'lat',
  'lng',
  // Whether home's pop-up and the chains' advertisements are shown again.
  'times',
  'adSolitaireBoo',
  // The last version of the client whose download was opened.
  'updated',
  // The mall's own words for its draws.
  'lucky_group_text',
]

const isMembers = (key: string) =>
  key.startsWith(folder) && !key.includes('/', folder.length) && !KEPT.includes(key.slice(folder.length))

/** Removes everything that belongs to the member from these storages. */
export function forgetMember(storages = [localStorage, sessionStorage]) {
  for (const storage of storages) for (const key of Object.keys(storage)) if (isMembers(key)) storage.removeItem(key)
}
