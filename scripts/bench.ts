/**
 * Measures in the built browser app, and at the server, what must stay fast with a long record. Words
 * after the command choose: "npm run bench -- Home Calendar" measures only what begins with one of them.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import type { Figure } from '../src/bench/measure.js'
import { PAGE_MEASUREMENTS } from './bench/pages.js'
import { findChromium } from './chromium.js'

const PATIENCE_MS = 20 * 60_000
/** The first sync and the statistics after it. */
const SETTLE_MS = 8_000
const chosen = process.argv.slice(2)

process.env.EXPO_PUBLIC_BENCH = '1'
process.env.BUNDLE_DIR ||= join(import.meta.dirname, '../node_modules/.cache/nomra-bench-app')
// These read the settings above when they load.
const { buildApp } = await import('../server/app-bundle.js')
const { createServer } = await import('../server/server.js')
const { serverFigures } = await import('./bench/server.js')

async function figuresOf(page: Page, address: string): Promise<Figure[]> {
  page.on('console', (message) => message.type() === 'info' && console.log(message.text()))
  const failure = new Promise<never>((_, reject) => page.once('pageerror', reject))
  await page.goto(`${address}/?${chosen.map((name) => `only=${name}`).join('&')}#bench`)
  const done = page.waitForFunction(() => globalThis.benchFigures, undefined, {
    timeout: PATIENCE_MS,
  })
  const figures = await Promise.race([done, failure])
  return (await figures.jsonValue()) ?? []
}

/** The measurements leave their user signed in: the app fetches the record, then starts again and again. */
async function startOfHome(page: Page, address: string): Promise<Figure> {
  await page.goto('about:blank')
  await page.goto(address)
  await page.getByTestId('policy-agree').click()
  const firstRow = page.getByTestId('home-list-item').first()
  await firstRow.waitFor({ timeout: PATIENCE_MS })
  await page.waitForTimeout(SETTLE_MS)
  const times: number[] = []
  for (let start = 0; start < 5; start += 1) {
    await page.goto('about:blank')
    await page.goto(address)
    await firstRow.waitFor()
    times.push(await page.evaluate(() => performance.now()))
  }
  return { name: 'Home: first rows after a start of the app', ms: Math.min(...times), most: 1200 }
}

async function pageFigures(address: string): Promise<Figure[]> {
  const figures: Figure[] = []
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    for (const { name, run, most } of PAGE_MEASUREMENTS) {
      if (chosen.length > 0 && !chosen.some((start) => name.startsWith(start))) continue
      console.log(`measuring ${name}`)
      figures.push({ name, ms: await run(browser, address), most })
    }
  } finally {
    await browser.close()
  }
  return figures
}

function line({ name, ms, bareMs, most }: Figure): string {
  const value = bareMs ? ms / bareMs : ms
  const unit = bareMs ? ' x' : ' ms'
  const cells = [
    name.padEnd(42),
    `${ms.toFixed(1)} ms`.padStart(12),
    (bareMs ? `bare ${bareMs.toFixed(1)} ms` : '').padStart(18),
    (bareMs ? `${value.toFixed(2)} x` : '').padStart(9),
    `at most ${most}${unit}`.padStart(16),
  ]
  if (value > most) process.exitCode = 1
  return `${cells.join('')}${value > most ? '  TOO SLOW' : ''}`
}

const appFolder = await buildApp()
// Where the editor's page is looked for.
process.env.BUNDLE_READY = appFolder
const folder = mkdtempSync(join(tmpdir(), 'nomra-bench-'))
const server = await createServer({
  folder: join(folder, 'server'),
  builds: [appFolder],
  devKey: 'bench',
})
try {
  const address = await server.listen({ port: 0, host: '127.0.0.1' })
  // Private windows keep their files elsewhere, which is many times as slow.
  const browser = await chromium.launchPersistentContext(join(folder, 'browser'), {
    executablePath: findChromium(),
    viewport: { width: 390, height: 844 },
    args: ['--js-flags=--expose-gc'],
  })
  try {
    const page = await browser.newPage()
    const figures = await figuresOf(page, address)
    if (chosen.length === 0) figures.push(await startOfHome(page, address))
    figures.push(...(await pageFigures(address)))
    figures.push(...(await serverFigures(join(folder, 'busy'), chosen)))
    console.log(figures.map(line).join('\n'))
  } finally {
    await browser.close()
  }
} finally {
  await server.close()
  rmSync(folder, { recursive: true, force: true })
}
