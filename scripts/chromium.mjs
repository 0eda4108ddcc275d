// Finds a Chromium for the checks that need a browser, and installs one if there is none.
import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function find() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const folder of (process.env.PATH ?? '').split(delimiter))
    for (const name of NAMES)
      try {
        accessSync(join(folder, name), constants.X_OK)
        return join(folder, name)
      } catch {
        // Not in this folder.
      }
  return existsSync(chromium.executablePath()) ? chromium.executablePath() : undefined
}

const run = (command, ...parts) =>
  execFileSync(command, parts, { stdio: ['ignore', 'ignore', 'inherit'], shell: process.platform === 'win32' })

export function findChromium() {
  const found = find()
  if (found) return found
  console.warn('No Chromium here yet: installing one (CHROMIUM names another).')
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    run('apt-get', 'update')
    run('apt-get', 'install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk')
  } else run('npx', 'playwright-core', 'install', 'chromium')
  return find() ?? missing()
}

function missing() {
  throw new Error('No Chromium found. Install one, or name it in the setting CHROMIUM.')
}
