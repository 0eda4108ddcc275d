/** Plays all sounds: iPhones let a player start by itself only after a tap has loaded or started it. */
const sound = new Audio()
addEventListener('click', () => sound.paused && sound.load(), { once: true, capture: true })

/**
 * Plays a sound once. Resolves when it has ended, can't be played, is no longer wanted or was interrupted, such as by a
 * call. `started` runs once it can be heard.
 */
export function playSound(url: string, isWanted: () => boolean, started: () => void): Promise<void> {
  return new Promise(resolve => {
    sound.onended = sound.onerror = sound.onpause = () => resolve()
    sound.src = url
    const play = () => {
      if (!isWanted()) return resolve()
      sound.play().then(started, (error: DOMException) => {
        if (error.name !== 'NotAllowedError') return resolve()
        // Browsers play nothing before the first tap. Long after a payment, the sound would seem to be for the next one.
        addEventListener('click', play, { once: true, capture: true })
        setTimeout(() => {
          removeEventListener('click', play, true)
          if (sound.paused) resolve()
        }, 10_000)
      })
    }
    play()
  })
}
