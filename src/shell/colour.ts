/** Whether text on this colour has to be white. "theme" is the mall's main colour, which counts as dark. */
export function isDark(colour: string) {
  if (colour === 'theme') return true
  if (!colour.startsWith('#')) return false
  // Red, green and blue have two digits each. "#f80" is short for "#ff8800".
  const digits = colour.slice(1)
  const [red, green, blue] = digits
    .match(digits.length < 6 ? /./g : /../g)!
    .map(part => parseInt(part.padEnd(2, part), 16))
  // How bright the eye sees it, from 0 to 255.
  return 0.299 * red! + 0.587 * green! + 0.114 * blue! < 192
}
