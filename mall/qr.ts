/** All codes have the same size: 41 modules a side (version 6), with two blocks of error correction. */
const SIZE = 41
/** Bytes of data in a code, and of error correction in each block. */
const DATA = 136
const CHECK = 18
/** The longest text in bytes. */
export const LONGEST_CODE = DATA - 2
/** The format bits: low error correction, checkerboard mask. */
const FORMAT = 0b111011111000100

/** The powers of 2 in the field of 256 numbers that error correction calculates in, and their logarithms. */
const powers: number[] = []
const logs: number[] = []
for (let at = 0, value = 1; at < 255; at++) {
  powers.push(value)
  logs[value] = at
  value = value > 127 ? (value << 1) ^ 285 : value << 1
}
const times = (a: number, b: number) => (a && b ? powers[(logs[a]! + logs[b]!) % 255]! : 0)

/** The error correction bytes (Reed-Solomon). */
function checkBytes(bytes: number[]): number[] {
  let divisor = [1]
  for (let at = 0; at < CHECK; at++) {
    const before = divisor
    divisor = [...before, 0].map((factor, place) => factor ^ times(before[place - 1] ?? 0, powers[at]!))
  }
  const rest = [...bytes, ...Array<number>(CHECK).fill(0)]
  bytes.forEach((_, at) => {
    const factor = rest[at]!
    divisor.forEach((value, place) => (rest[at + place]! ^= times(value, factor)))
  })
  return rest.slice(bytes.length)
}

/** The rows of a code, from the top: true for dark squares. */
function squares(text: string): boolean[][] {
  const bytes = [...new TextEncoder().encode(text)]
  if (bytes.length > LONGEST_CODE) throw new Error(`too long for a code: ${text}`)
  // In half bytes: the mark of a text in bytes, its length, the text and an end. The rest is filled with two fixed bytes.
  const nibbles = [0b0100, ...[bytes.length, ...bytes].flatMap(byte => [byte >> 4, byte & 15]), 0]
  const data = Array.from({ length: DATA }, (_, at) =>
    at < nibbles.length / 2
      ? (nibbles[at * 2]! << 4) | nibbles[at * 2 + 1]!
      : (at - nibbles.length / 2) % 2
        ? 0x11
        : 0xec,
  )
  const halves = [data.slice(0, DATA / 2), data.slice(DATA / 2)]
  const inTurn = ([first, second]: number[][]) => first!.flatMap((byte, at) => [byte, second![at]!])
  const all = [...inTurn(halves), ...inTurn(halves.map(checkBytes))]

  const grid: (boolean | undefined)[][] = Array.from({ length: SIZE }, () => Array<undefined>(SIZE).fill(undefined))
  const set = (x: number, y: number, dark: boolean) => {
    if (grid[y] && x >= 0 && x < SIZE) grid[y][x] = dark
  }
  /** Squares around a centre; `light` names the rings that aren't dark, by their distance from it. */
  const rings = (x: number, y: number, reach: number, light: number[]) => {
    for (let down = -reach; down <= reach; down++)
      for (let right = -reach; right <= reach; right++)
        set(x + right, y + down, !light.includes(Math.max(Math.abs(down), Math.abs(right))))
  }
  // The timing patterns, then the marks in three corners, the small one in the fourth, and the format twice.
  for (let at = 0; at < SIZE; at++) {
    set(6, at, at % 2 === 0)
    set(at, 6, at % 2 === 0)
  }
  rings(3, 3, 4, [2, 4])
  rings(SIZE - 4, 3, 4, [2, 4])
  rings(3, SIZE - 4, 4, [2, 4])
  rings(SIZE - 7, SIZE - 7, 2, [1])
  for (let at = 0; at < 15; at++) {
    const dark = ((FORMAT >> at) & 1) === 1
    set(at < 8 ? 8 : at === 8 ? 7 : 14 - at, at < 6 ? at : at < 8 ? at + 1 : 8, dark)
    set(at < 8 ? SIZE - 1 - at : 8, at < 8 ? 8 : SIZE - 15 + at, dark)
  }
  set(8, SIZE - 8, true)

  // Data runs up and down in pairs of columns from the right, leaving out the vertical timing pattern.
  let bit = 0
  for (let right = SIZE - 1; right > 0; right -= 2) {
    if (right === 6) right--
    const isUp = ((right + 1) & 2) === 0
    for (let step = 0; step < SIZE; step++) {
      const y = isUp ? SIZE - 1 - step : step
      for (const x of [right, right - 1]) {
        if (grid[y]![x] !== undefined) continue
        const dark = (((all[bit >> 3] ?? 0) >> (7 - (bit & 7))) & 1) === 1
        grid[y]![x] = dark !== ((x + y) % 2 === 0)
        bit++
      }
    }
  }
  return grid as boolean[][]
}

/** A QR code as an image address. `caption` is a text below it, for typing in. */
export function qrCode(text: string, caption = ''): string {
  const dots = squares(text).flatMap((row, y) => row.flatMap((dark, x) => (dark ? [`M${x} ${y}h1v1h-1z`] : [])))
  // With a margin of four squares.
  const side = SIZE + 8
  const height = side + (caption ? 5 : 0)
  const words = `<text x="${SIZE / 2}" y="${SIZE + 5}" font-size="5" font-family="sans-serif" text-anchor="middle">${caption}</text>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="450" height="${Math.round((450 / side) * height)}" viewBox="-4 -4 ${side} ${height}" shape-rendering="crispEdges"><path fill="#fff" d="M-4-4h${side}v${height}h-${side}z"/><path d="${dots.join('')}"/>${caption && words}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}
