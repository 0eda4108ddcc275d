export interface Stored<T> {
  get: () => T | undefined
  /** False when the phone refused to keep it. */
  set: (value: T) => boolean
  remove: () => void
}

/** One value kept on the phone under its key; texts, numbers and records keep their type, a broken one counts as none. */
export function stored<T>(key: string): Stored<T> {
  return {
    get() {
      try {
        const text = localStorage.getItem(key)
        return text === null ? undefined : (JSON.parse(text) as T)
      } catch {
        return undefined
      }
    },
    set(value) {
      try {
        localStorage.setItem(key, JSON.stringify(value))
        return true
      } catch {
        return false
      }
    },
    remove: () => localStorage.removeItem(key),
  }
}
