// Types of what is used of the two players: `hls.js/light` comes without any.
declare module 'hls.js/light' {
  export default class Hls {
    static isSupported(): boolean
    static Events: { ERROR: 'hlsError' }
    on(event: 'hlsError', listener: (event: string, error: { fatal: boolean }) => void): void
    loadSource(url: string): void
    attachMedia(video: HTMLVideoElement): void
    destroy(): void
  }
}

declare module 'mpegts.js' {
  interface Player {
    on(event: 'error', listener: () => void): void
    attachMediaElement(video: HTMLVideoElement): void
    load(): void
    destroy(): void
  }
  const mpegts: {
    isSupported(): boolean
    createPlayer(source: { type: 'flv'; isLive: boolean; url: string }): Player
    Events: { ERROR: 'error' }
  }
  export default mpegts
}
