import { spawnSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { startTestServer } from './test-server.js'

function newFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'nomra-builds-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  return folder
}

test('a build stays for as long as somebody uses it or may have its page open', async () => {
  const folder = newFolder()
  vi.stubEnv('BUNDLE_DIR', folder)
  const { formerBuilds, holdBuild } = await import('./app-bundle.js')
  const dead = spawnSync(process.execPath, ['--version']).pid
  const [own, others, half, ...former] = [...'abc01234'].map((sign) => sign.repeat(16))
  const kept = former.slice(0, 3)
  const stay = [
    own,
    others,
    ...kept,
    `${others}.used-${process.ppid}`,
    `${half}.new-${process.ppid}`,
    'photos',
  ]
  for (const name of [
    ...stay,
    ...former,
    `${former[0]}.used-${dead}`,
    `${others}.used-${dead}`,
    `${own}.new-${dead}`,
    `${half}.used-${process.pid}`,
  ]) {
    mkdirSync(join(folder, name, 'assets'), { recursive: true })
  }
  for (const [age, build] of [...former, others].entries()) {
    utimesSync(join(folder, build), new Date(), new Date(Date.now() - 1000 * (age + 1)))
  }
  holdBuild(join(folder, own))
  expect(readdirSync(folder).sort()).toEqual([...stay, `${own}.used-${process.pid}`].sort())
  expect(formerBuilds(join(folder, own))).toEqual(kept.map((build) => join(folder, build)))
})

test('the builds may lie in a folder that is named from here', async () => {
  vi.stubEnv('BUNDLE_DIR', 'builds')
  vi.resetModules()
  const { buildFolder } = await import('./app-bundle.js')
  const server = await startTestServer({ builds: [buildFolder()] })
  expect((await fetch(server.address)).status).toBe(503)
})

test('while the app is built there is the one of before, or a page that says so', async () => {
  const folder = newFolder()
  const builds = ['new', 'old'].map((name) => join(folder, name))
  const { address, call } = await startTestServer({ builds })
  const look = async (path: string) => {
    const answer = await fetch(address + path)
    return [answer.status, await answer.text()]
  }
  const build = (name: string) => {
    mkdirSync(join(folder, name, '_expo'), { recursive: true })
    writeFileSync(join(folder, name, 'index.html'), `the ${name} app`)
    writeFileSync(join(folder, name, '_expo', `${name}.js`), name)
  }
  expect(await look('/')).toEqual([503, expect.stringContaining('Nomra is being built')])
  expect((await call('message/get_count')).status).toBe(401)
  build('old')
  expect(await look('/')).toEqual([200, 'the old app'])
  build('new')
  expect(await look('/')).toEqual([200, 'the new app'])
  // What a page asks for that was opened before.
  expect(await look('/_expo/old.js')).toEqual([200, 'old'])
  expect((await look('/_expo/other.js'))[0]).toBe(404)
})
