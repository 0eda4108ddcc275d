import { ref } from 'vue'
import { anchor, type LiveRecord } from '@/server/live'
import { request } from '@/session/request'
import { minutesBetween, two } from '@/shared/texts/time'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** When a live began, and whose time it is: the next live begins at nothing. */
const kept = stored<{ record: number; began: number }>('liveDate')
const inBackground = { background: true }

/** Counts while a live runs, also over a restart of the app, and lets the mall know each minute. */
export function useLiveClock() {
  const { after, every, onUnload } = usePage()
  const seconds = ref(0)
  let record_id = 0
  let began = 0

  const text = () =>
    [seconds.value / 3600, (seconds.value / 60) % 60, seconds.value % 60].map(Math.floor).map(two).join(':')
  function count() {
    if (began) seconds.value = Math.max(0, Math.floor((Date.now() - began) / 1000))
  }
  const report = () =>
    began
      ? request('GET', anchor.reportTime, { record_id, video_time: text() }, inBackground).catch(() => {})
      : undefined

  every(1000, count)
  every(60_000, report)
  onUnload(() => {
    if (began) void request('POST', anchor.saveTime, { record_id, record_time: text() }, inBackground).catch(() => {})
  })

  return {
    text,
    /** `isNew`: it begins now. Else this phone has kept the time, or another one has begun it. */
    start({ id, start_time }: LiveRecord, isNew: boolean) {
      const last = kept.get()
      if (last?.record === id) began = last.began
      else began = Date.now() - (isNew ? 0 : Math.max(0, minutesBetween(start_time, Date.now())) * 60_000)
      record_id = id
      kept.set({ record: id, began })
      count()
      void after(2000, report)
    },
    stop() {
      began = 0
      kept.remove()
    },
  }
}
