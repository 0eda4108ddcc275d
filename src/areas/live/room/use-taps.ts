import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

/**
 * Counts quick taps and sends them as one, `delay` milliseconds after the last of them. Taps during a request are sent
 * after it.
 */
export function useTaps(delay: number, send: (count: number) => Promise<void>) {
  const { after } = usePage()
  const count = ref(0)
  let lastTap = 0
  let isSending = false

  const sendAfter = (tap: number) =>
    void after(delay, async () => {
      if (tap !== lastTap || !count.value) return
      if (isSending) return sendAfter(tap)
      const taps = count.value
      count.value = 0
      isSending = true
      await send(taps).finally(() => (isSending = false))
    })

  return {
    count,
    tap() {
      count.value++
      sendAfter(++lastTap)
    },
  }
}
