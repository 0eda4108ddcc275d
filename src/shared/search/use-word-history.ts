import { reactive, shallowRef } from 'vue'
import { stored } from '@/shell/storage'

export interface WordHistory {
  readonly words: readonly string[]
  /** Adds a word, without duplicates. */
  remember: (word: string) => void
  clear: () => void
}

/** The user's search history, stored on the phone under `key`. */
export function useWordHistory(key: string, newestFirst = false): WordHistory {
  const storedWords = stored<string[]>(key)
  const former = storedWords.get()
  // Another client at this address may have stored something else under the key.
  const words = shallowRef(Array.isArray(former) ? former.filter(word => typeof word === 'string') : [])
  return reactive({
    words,
    remember(word: string) {
      words.value = [...new Set(newestFirst ? [word, ...words.value] : [...words.value, word])]
      storedWords.set(words.value)
    },
    clear() {
      words.value = []
      storedWords.remove()
    },
  })
}
