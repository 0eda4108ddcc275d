import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

/** Counts quick taps and sends them as one; taps during a request are sent after it. */
export function useTaps(quiet: number, send: (count: number) => Promise<void>) {
  const { after } = usePage()
  const count = ref(0)
  let last = 0
  let busy = false

  const settle = (mine: number) =>
    void after(quiet, async () => {
      if (mine !== last || !count.value) return
      if (busy) return settle(mine)
      const taps = count.value
      count.value = 0
      busy = true
      await send(taps)
      busy = false
    })

  return {
    count,
    tap() {
      count.value++
      settle(++last)
    },
  }
}
