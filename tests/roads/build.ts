import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { findChromium } from '../../scripts/chromium.mjs'

/** The messaging app's login page. */
export const authorizationPage = 'https://login.invalid/authorize'

/** Finds the browser for the browser tests, and builds the client into a temporary folder. */
export default async function setup() {
  process.env.CHROMIUM = findChromium()
  process.env.NODE_ENV = 'production'
  const folder = mkdtempSync(join(tmpdir(), 'orvane-'))
  await build({
    build: { outDir: folder, emptyOutDir: true },
    define: {
      'import.meta.env.MALL_WEB_LOGIN': JSON.stringify(authorizationPage),
      'import.meta.env.MALL_WEB_LOGIN_APP': '"app"',
    },
    logLevel: 'warn',
  })
  process.env.ORVANE_BUILT = folder
  return () => rmSync(folder, { recursive: true, force: true })
}
