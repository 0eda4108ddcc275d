import { computed, ref, watch } from 'vue'
import { anchorApi } from '@/server/live'
import { request } from '@/session/request'
import { twoDigits } from '@/shared/texts/time'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** The duration as "1:5:30", and the live it belongs to. */
const saved = { time: stored<string>('liveDate'), live: stored<number>('liveDateOf') }
const inBackground = { background: true }

/**
 * The live's duration as "01:05:30", which survives a restart of the app. It is reported every minute and when the page
 * is left.
 */
export function useLiveClock(idOnAir: () => number | undefined) {
  const seconds = ref(0)
  /** Hours, minutes and seconds. */
  const parts = computed(() => [seconds.value / 3600, (seconds.value / 60) % 60, seconds.value % 60].map(Math.floor))
  const text = computed(() => parts.value.map(twoDigits).join(':'))
  let record_id: number | undefined

  watch(
    idOnAir,
    (id, lastId, onCleanup) => {
      if (id === undefined) {
        if (lastId !== undefined) Object.values(saved).forEach(({ remove }) => remove())
        return
      }
      record_id = id
      const savedTime = saved.live.get() === id ? saved.time.get() : undefined
      const [hours = 0, minutes = 0, restSeconds = 0] = savedTime?.split(':').map(Number) ?? []
      seconds.value = hours * 3600 + minutes * 60 + restSeconds || 0
      saved.live.set(id)
      let ticks = 0
      const startedAt = Date.now() - seconds.value * 1000
      const timer = setInterval(() => {
        seconds.value = Math.floor((Date.now() - startedAt) / 1000)
        saved.time.set(parts.value.join(':'))
        // Once a minute, for the first time after two seconds. Not after the end: a page opened then would report 0.
        if (++ticks % 60 === 2)
          void request(anchorApi.reportTime, { record_id: id, video_time: text.value }, inBackground).catch(() => {})
      }, 1000)
      onCleanup(() => clearInterval(timer))
    },
    { immediate: true },
  )
  usePage().onUnload(() => {
    if (record_id)
      void request(anchorApi.saveTime, { record_id, record_time: text.value }, inBackground).catch(() => {})
  })
  return text
}
