// Finds a Chromium for the checks that need a browser, and installs one if there is none.
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** On Ubuntu, a file with a browser's name may only say where to get one, and an installed browser may lack libraries. */
const runs = file => existsSync(file) && (process.platform === 'win32' || spawnSync(file, ['--version']).status === 0)

function find() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const folder of (process.env.PATH ?? '').split(delimiter))
    for (const name of NAMES) if (runs(join(folder, name))) return join(folder, name)
  return runs(chromium.executablePath()) ? chromium.executablePath() : undefined
}

const run = (command, ...parts) =>
  execFileSync(command, parts, { stdio: ['ignore', 'ignore', 'inherit'], shell: process.platform === 'win32' })

export function findChromium() {
  const found = find()
  if (found) return found
  console.warn('No Chromium here yet: installing one (CHROMIUM names another).')
  const hasPackages = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  if (hasPackages) {
    run('apt-get', 'update')
    run('apt-get', 'install', '-y', 'fonts-noto-cjk')
    // Debian has a package with the browser, Ubuntu hasn't.
    spawnSync('apt-get', ['install', '-y', '--no-install-recommends', 'chromium'], {
      stdio: ['ignore', 'ignore', 'inherit'],
    })
  }
  if (!find()) run('npx', 'playwright-core', 'install', ...(hasPackages ? ['--with-deps'] : []), 'chromium')
  return find() ?? missing()
}

function missing() {
  throw new Error(
    'No Chromium runs here. Install one, or what it needs (npx playwright-core install-deps chromium), or name one in CHROMIUM.',
  )
}
