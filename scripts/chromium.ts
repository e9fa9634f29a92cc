import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function onPath(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync)
}

const known = (): string | undefined =>
  [process.env.CHROMIUM_PATH, onPath(), chromium.executablePath()].find(
    (path) => path && existsSync(path),
  )

/** The browser of the tests; it is installed when the machine has none. */
export function findChromium(): string {
  const present = known()
  if (present) return present
  console.log('No Chromium here: getting one …')
  spawnSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit' })
  if (!known() && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    execFileSync('apt-get', ['update'], { stdio: 'ignore' })
    execFileSync('apt-get', ['install', '-y', 'chromium', 'fonts-noto-cjk'], { stdio: 'inherit' })
  }
  const installed = known()
  if (!installed) throw new Error('install Chromium, or name it by CHROMIUM_PATH')
  return installed
}
