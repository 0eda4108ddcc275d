// @vitest-environment node
import { setImmediate } from 'node:timers/promises'
import { expect, it, vi } from 'vitest'
import { MediaStreamTrack, RTCRtpCodecParameters, RtcpSenderInfo, RtcpSrPacket, RtpHeader, RtpPacket } from 'werift'
import { record } from '../../mall/live/media-server'

/** A track as a phone sends it: numbered packets with time stamps, and reports with the clock time. */
function source(kind: 'video' | 'audio', mimeType: string, clockRate: number) {
  const track = new MediaStreamTrack({
    kind,
    codec: new RTCRtpCodecParameters({ mimeType, clockRate, payloadType: 96 }),
  })
  let sequenceNumber = 0
  return {
    track,
    send(ms: number, ...payload: number[]) {
      const header = new RtpHeader({
        sequenceNumber: ++sequenceNumber,
        timestamp: (ms * clockRate) / 1000,
        marker: true,
      })
      track.onReceiveRtp.execute(new RtpPacket(header, Buffer.from(payload)))
    },
    tellTime: () =>
      track.onReceiveRtcp.execute(
        new RtcpSrPacket({
          senderInfo: new RtcpSenderInfo({
            ntpTimestamp: 1_000n << 32n,
            rtpTimestamp: 0,
            packetCount: 0,
            octetCount: 0,
          }),
        }),
      ),
  }
}

it('records a video whose first frame is older than the first sound', async () => {
  const camera = source('video', 'video/VP8', 90_000)
  const microphone = source('audio', 'audio/opus', 48_000)
  const keep = vi.fn<(recording: Buffer) => void>()
  const stop = record([camera.track, microphone.track], keep)
  const [whole, sound] = [
    [0x10, 0x00, 1, 2, 3],
    [7, 7, 7],
  ]
  microphone.tellTime()
  microphone.send(500, ...sound!)
  camera.send(400, ...whole!)
  camera.tellTime()
  camera.send(433, ...whole!)
  microphone.send(520, ...sound!)
  await setImmediate()
  stop()
  await vi.waitFor(() => expect(keep).toHaveBeenCalled())
  const recording = keep.mock.calls[0]![0]
  expect(recording.includes(Buffer.from(whole!.slice(1)))).toBe(true)
  expect(recording.includes(Buffer.from(sound!))).toBe(true)
})
