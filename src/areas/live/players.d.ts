// Types for the parts of two video players that this client uses.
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
