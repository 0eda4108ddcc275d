export interface Stored<T> {
  get: () => T | undefined
  /** False when the phone refused to keep it. */
  set: (value: T) => boolean
  remove: () => void
}

/** A client in another folder of the same site keeps its things apart: another mall's, perhaps. Empty at the root. */
const folder = location.pathname.replace(/^\/|[^/]*$/g, '')

const keeper =
  (where: () => Storage) =>
  <T>(key: string): Stored<T> => ({
    get() {
      try {
        const text = where().getItem(folder + key)
        return text === null ? undefined : (JSON.parse(text) as T)
      } catch {
        return undefined
      }
    },
    set(value) {
      try {
        where().setItem(folder + key, JSON.stringify(value))
        return true
      } catch {
        return false
      }
    },
    remove() {
      try {
        where().removeItem(folder + key)
      } catch {
        // Blocked: nothing is kept there.
      }
    },
  })

/** One value kept on the phone under its key; texts, numbers and records keep their type, a broken one counts as none. */
export const stored = keeper(() => localStorage)

/** The same for one tab of the browser: what is on its way from one page to the next. */
export const storedInTab = keeper(() => sessionStorage)

/** A text or a number. What another client of this address keeps as a record under the same name counts as none. */
export function storedWord<T extends string | number>(key: string): Stored<T> {
  const kept = stored<T>(key)
  const get = () => {
    const found = kept.get()
    return typeof found === 'object' ? undefined : found
  }
  return { ...kept, get }
}

/** What is the phone's own, and whose it is. All else that pages keep is the member's, and goes when they do. */
const THE_PHONES = [
  'member',
  'mall_id',
  'mall_config',
  'initMenus',
  'pid',
  'source',
  'contest',
  'lat',
  'lng',
  'times',
  'updated',
  'lucky_group_text',
  'adSolitaireBoo',
]

const isMembers = (key: string) =>
  key.startsWith(folder) && !key.includes('/', folder.length) && !THE_PHONES.includes(key.slice(folder.length))

export function forgetMember({ only }: { only?: Storage } = {}) {
  for (const kept of only ? [only] : [localStorage, sessionStorage])
    for (const key of Object.keys(kept)) if (isMembers(key)) kept.removeItem(key)
}
