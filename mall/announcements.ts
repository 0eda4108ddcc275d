import { type Announcement, announcementApi, NOTHING_NEW } from '../src/server/announcement.ts'
import { answer, perMember, refuse } from './answer.ts'
import type { Member } from './members.ts'

const waiting = perMember<Announcement[]>(() => [])
let count = 0

/** Whether a member wants announcements: 1 or 0. */
export const announcementSwitch = perMember<{ on: 0 | 1 }>(() => ({ on: 0 }))

/** Queues the announcement of an incoming payment. */
export function announcePayment(member: Member) {
  waiting(member).push({ id: ++count, url: chime })
}

answer(announcementApi.latest, (_, { member }) => waiting(member)[0] ?? refuse('暂无播报', NOTHING_NEW))

answer(announcementApi.markPlayed, ({ broadcast_id }, { member }) => {
  const index = waiting(member).findIndex(({ id }) => id === broadcast_id)
  if (index >= 0) waiting(member).splice(index, 1)
  return null
})

answer(announcementApi.settings, ({ is_turn_on }, visit) => {
  announcementSwitch(visit.member).on = Number(is_turn_on) === 1 ? 1 : 0
  visit.msg = is_turn_on ? '已开启语音播报' : '已关闭语音播报'
  return null
})

/** Three rising notes in place of speech, as a WAV file with 8 bits at 8000 Hz. */
const chime = (() => {
  const rate = 8000
  /** In hertz. */
  const notes = [659, 784, 1047]
  const noteLength = rate / 4
  const sound = Buffer.alloc(notes.length * noteLength)
  for (let at = 0; at < sound.length; at++) {
    const note = notes[Math.floor(at / noteLength)]!
    const fade = 1 - (at % noteLength) / noteLength
    // 128 is silence.
    sound[at] = 128 + 90 * fade * Math.sin((2 * Math.PI * note * at) / rate)
  }
  // The length of what follows, the format (uncompressed, one channel), and the length of the sound.
  const head = Buffer.alloc(44)
  head.write('RIFF')
  head.writeUInt32LE(36 + sound.length, 4)
  head.write('WAVEfmt ', 8)
  head.writeUInt32LE(16, 16)
  head.writeUInt16LE(1, 20)
  head.writeUInt16LE(1, 22)
  head.writeUInt32LE(rate, 24)
  head.writeUInt32LE(rate, 28)
  head.writeUInt16LE(1, 32)
  head.writeUInt16LE(8, 34)
  head.write('data', 36)
  head.writeUInt32LE(sound.length, 40)
  return `data:audio/wav;base64,${Buffer.concat([head, sound]).toString('base64')}`
})()
