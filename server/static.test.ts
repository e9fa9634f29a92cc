import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { startTestServer } from './test-server.js'

test('browsers keep the scripts, but never the page, whatever the folders above are called', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'nomra-app-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const appFolder = join(folder, 'assets', 'app')
  mkdirSync(join(appFolder, '_expo'), { recursive: true })
  writeFileSync(join(appFolder, 'index.html'), '<html></html>')
  writeFileSync(join(appFolder, '_expo', 'entry.js'), '')
  const { address } = await startTestServer({ builds: [appFolder] })
  const kept = async (path: string) => (await fetch(address + path)).headers.get('cache-control')
  expect(await kept('/')).toBe('no-cache')
  expect(await kept('/_expo/entry.js')).toContain('immutable')
})
