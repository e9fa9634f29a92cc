import { spawnSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'

test('a build stays for as long as somebody uses it, and nothing else is touched', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'nomra-builds-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  vi.stubEnv('BUNDLE_DIR', folder)
  const { holdBuild } = await import('./app-bundle.js')
  const dead = spawnSync(process.execPath, ['--version']).pid
  const [own, others, old, half] = ['a', 'b', 'c', 'd'].map((sign) => sign.repeat(16))
  const stay = [
    own,
    others,
    `${others}.used-${process.ppid}`,
    `${half}.new-${process.ppid}`,
    'photos',
  ]
  for (const name of [
    ...stay,
    old,
    `${old}.used-${dead}`,
    `${others}.used-${dead}`,
    `${own}.new-${dead}`,
  ]) {
    mkdirSync(join(folder, name, 'assets'), { recursive: true })
  }
  holdBuild(join(folder, own))
  expect(readdirSync(folder).sort()).toEqual([...stay, `${own}.used-${process.pid}`].sort())
})
