import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { LONGEST_CODE, qrCode } from '../../mall/qr'

prepareZXingModule({
  overrides: {
    wasmBinary: readFileSync('node_modules/zxing-wasm/dist/reader/zxing_reader.wasm').buffer as ArrayBuffer,
  },
})

/** The drawn code as pixels, four by four for each square. */
function photo(address: string) {
  const svg = decodeURIComponent(address)
  const side = Number(/viewBox="-4 -4 (\d+)/.exec(svg)![1])
  const data = new Uint8ClampedArray((side * 4) ** 2 * 4).fill(255)
  for (const [, x, y] of svg.matchAll(/M(\d+) (\d+)h1/g))
    for (let dot = 0; dot < 16; dot++) {
      const at = ((Number(y) + 4) * 4 + (dot >> 2)) * side * 4 + (Number(x) + 4) * 4 + (dot & 3)
      data.fill(0, at * 4, at * 4 + 3)
    }
  return { data, width: side * 4, height: side * 4 } as ImageData
}

it.each(['/pages/index/index?pid=1', '战队微信群', 'a'.repeat(LONGEST_CODE)])(
  'draws a code for %s, which a scanner reads',
  async text => {
    const [read] = await readBarcodes(photo(qrCode(text)))
    expect(read?.text).toBe(text)
  },
)
