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
        // Browsers play nothing before the first tap.
        if (error.name === 'NotAllowedError') addEventListener('click', play, { once: true, capture: true })
        else resolve()
      })
    }
    play()
  })
}
