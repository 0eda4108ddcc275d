import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'

/** The roads are walked on the built app, each run in a folder of its own. */
export default async function setup() {
  // They order and pay: never at a real mall that this machine's settings name.
  process.env.MALL_API_ROOT = '/mall'
  process.env.MALL_ID = '1'
  process.env.NODE_ENV = 'production'
  const folder = mkdtempSync(join(tmpdir(), 'orvane-'))
  await build({ build: { outDir: folder, emptyOutDir: true }, logLevel: 'warn' })
  process.env.ORVANE_BUILT = folder
  return () => rmSync(folder, { recursive: true, force: true })
}
