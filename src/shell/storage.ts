export interface Stored<T> {
  get: () => T | undefined
  /** False when the phone refused to keep it. */
  set: (value: T) => boolean
  remove: () => void
}

const keeper =
  (where: () => Storage) =>
  <T>(key: string): Stored<T> => ({
    get() {
      try {
        const text = where().getItem(key)
        return text === null ? undefined : (JSON.parse(text) as T)
      } catch {
        return undefined
      }
    },
    set(value) {
      try {
        where().setItem(key, JSON.stringify(value))
        return true
      } catch {
        return false
      }
    },
    remove() {
      try {
        where().removeItem(key)
      } catch {
        // Blocked: nothing is kept there.
      }
    },
  })

/** One value kept on the phone under its key; texts, numbers and records keep their type, a broken one counts as none. */
export const stored = keeper(() => localStorage)

/** The same for one tab of the browser: what is on its way from one page to the next. */
export const storedInTab = keeper(() => sessionStorage)

/** What is the phone's own, and whose it is. All else that pages keep is the member's, and goes when they do. */
const THE_PHONES = [
  'member',
  'mall_id',
  'mall_config',
  'initMenus',
  'pid',
  'source',
  'lat',
  'lng',
  'times',
  'updated',
  'lucky_group_text',
  'adSolitaireBoo',
]

export function forgetMember({ only }: { only?: Storage } = {}) {
  for (const kept of only ? [only] : [localStorage, sessionStorage])
    for (const key of Object.keys(kept)) if (!THE_PHONES.includes(key)) kept.removeItem(key)
}
