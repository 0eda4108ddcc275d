import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'

/** The messaging app's login page. */
export const authorizationPage = 'https://login.invalid/authorize'

/** Builds the client into a temporary folder before the browser tests. */
export default async function setup() {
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
