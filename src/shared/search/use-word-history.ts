import { reactive, shallowRef, watch } from 'vue'
import { userInfo } from '@/session/member'
import { isLogin, session } from '@/session/session'
import { stored } from '@/shell/storage'

export interface WordHistory {
  readonly words: readonly string[]
  /** Adds a word, without duplicates. */
  remember: (word: string) => void
  clear: () => void
}

/** A member's login has expired. Until they log in again, anybody may be searching here. */
const isMemberAway = () => session.member.get() !== undefined && !isLogin()

/** The user's search history, stored on the phone under `key`. It is hidden while its member is away. */
export function useWordHistory(key: string, newestFirst = false): WordHistory {
  const storedWords = stored<string[]>(key)
  const words = shallowRef<string[]>([])
  const read = () => {
    const former = isMemberAway() ? [] : storedWords.get()
    // Another client at this address may have stored something else under the key.
    words.value = Array.isArray(former) ? former.filter(word => typeof word === 'string') : []
  }
  watch(userInfo, read, { immediate: true })
  return reactive({
    words,
    remember(word: string) {
      words.value = [...new Set(newestFirst ? [word, ...words.value] : [...words.value, word])]
      if (!isMemberAway()) storedWords.set(words.value)
    },
    clear() {
      words.value = []
      if (!isMemberAway()) storedWords.remove()
    },
  })
}
