import { ref } from 'vue'
import { anchor } from '@/server/live'
import { request } from '@/session/request'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** How long a live has run, and whose time it is: the next live begins at nothing. */
const kept = stored<{ record: string; began: number }>('liveDate')
const two = (value: number) => String(value).padStart(2, '0')
const inBackground = { background: true, quiet: true }

/** Counts while a live runs, also over a restart of the app, and lets the mall know each minute. */
export function useLiveClock(record: string) {
  const { every, onUnload } = usePage()
  const seconds = ref(0)
  let began = 0

  const text = () =>
    [seconds.value / 3600, (seconds.value / 60) % 60, seconds.value % 60].map(Math.floor).map(two).join(':')
  const report = () =>
    began
      ? request('GET', anchor.reportTime, { record_id: record, video_time: text() }, inBackground).catch(() => {})
      : undefined

  every(1000, () => {
    if (began) seconds.value = Math.floor((Date.now() - began) / 1000)
  })
  every(60_000, report)
  onUnload(() => {
    if (began)
      void request('POST', anchor.saveTime, { record_id: record, record_time: text() }, inBackground).catch(() => {})
  })

  return {
    text,
    start() {
      const last = kept.get()
      began = last?.record === record ? last.began : Date.now()
      kept.set({ record, began })
    },
    stop() {
      began = 0
      kept.remove()
    },
  }
}
