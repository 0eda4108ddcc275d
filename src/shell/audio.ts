/**
 * Plays a sound once. Resolves when it has ended, can't be played, is no longer wanted or was interrupted, such as by a
 * call. `started` runs once it can be heard.
 */
export function playSound(url: string, isWanted: () => boolean, started: () => void): Promise<void> {
  return new Promise(resolve => {
    const sound = new Audio(url)
    sound.onended = sound.onerror = sound.onpause = () => resolve()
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
