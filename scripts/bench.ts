/** Measures in the built browser app what must stay fast with a long record. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import type { Figure } from '../src/bench/measure.js'
import { findChromium } from './chromium.js'

const PATIENCE_MS = 10 * 60_000

process.env.EXPO_PUBLIC_BENCH = '1'
process.env.BUNDLE_DIR ||= join(import.meta.dirname, '../node_modules/.cache/nomra-bench-app')
// These read the settings above when they load.
const { BUNDLE, buildApp } = await import('../server/app-bundle.js')
const { createServer } = await import('../server/server.js')

async function figuresOf(address: string, profile: string): Promise<Figure[]> {
  // Private windows keep their files elsewhere, which is many times as slow.
  const browser = await chromium.launchPersistentContext(profile, {
    executablePath: findChromium(),
  })
  try {
    const page = await browser.newPage()
    const failure = new Promise<never>((_, reject) => page.once('pageerror', reject))
    await page.goto(address)
    const done = page.waitForFunction(() => globalThis.benchFigures, undefined, {
      timeout: PATIENCE_MS,
    })
    const figures = await Promise.race([done, failure])
    return (await figures.jsonValue()) ?? []
  } finally {
    await browser.close()
  }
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

await buildApp()
const folder = mkdtempSync(join(tmpdir(), 'nomra-bench-'))
const server = await createServer({ folder: join(folder, 'server'), appFolder: BUNDLE })
try {
  const address = await server.listen({ port: 0, host: '127.0.0.1' })
  const figures = await figuresOf(address, join(folder, 'browser'))
  console.log(figures.map(line).join('\n'))
} finally {
  await server.close()
  rmSync(folder, { recursive: true, force: true })
}
