/*
 * Runs the engine on a test database and the app's real store, and checks how calls share its
 * single slot, when work may begin, and how a run ends once its user or account changes. Tests
 * steer runs from outside: they set atoms, answer the sync transport, or hold the work in a wait.
 * The store is shared by all tests, so its atoms are set anew before each one, while database and
 * engine are made per test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { nmSync, setSyncTransport } from '@/db/sync'
import { databaseWith, ME } from '@/db/test-database'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { ImportEngine, type ImportState } from './engine'
import { ImportGivenUp, type ImportRun } from './run'

type State = ImportState<'working' | 'complete', string>

const IDLE: State = { running: false, stage: 'idle', current: 0, total: 0 }

async function engineOf() {
  const database = await databaseWith()
  const engine = new ImportEngine<State>(IDLE)
  // Without a kind the engine falls back to 'sync', so two plain calls count as the same kind of
  // work.
  const start = (work: (run: ImportRun) => Promise<string>, kind?: string) =>
    engine.start(
      {
        database,
        account: 'doubanUserId',
        kind,
        first: { stage: 'working' },
        last: (result) => ({ stage: 'complete', result }),
      },
      work,
    )
  return { database, engine, start }
}

// The sync fields say that this user's record is already here. Tests that need a pull first unset
// `syncedUid` or set `syncStatus` to -1.
beforeEach(async () => {
  await store.set(userInfoAtom, { uid: ME })
  await store.set(importSettingAtom, { doubanUserId: 'lin' })
  store.set(userConfigAtom, { syncedUid: ME, syncStatus: 0 })
})

it('joins a run of the same kind, and waits for the end of another', async () => {
  const { engine, start } = await engineOf()
  const stages: string[] = []
  engine.subscribe(({ stage, running }) => stages.push(`${stage} ${running}`))
  const work = vi.fn(async (run: ImportRun) => {
    await run.wait(1)
    return run.account
  })
  // Each run starts again from the initial state, so the first run's 'lin' is gone from `result`
  // by the time this reads it.
  const other = vi.fn(async () => `after ${engine.get().result ?? 'nothing'}`)
  // `start` fills the slot before its first await, so the second call already finds the first run
  // there.
  const runs = [start(work), start(work), start(other, 'other')]
  expect(await Promise.all(runs)).toEqual(['lin', 'lin', 'after nothing'])
  expect([work.mock.calls.length, other.mock.calls.length]).toEqual([1, 1])
  // Subscribing tells the idle state at once; then each run reports twice, at its beginning and
  // its end.
  expect(stages).toEqual([
    'idle false',
    ...['working true', 'complete false', 'working true', 'complete false'],
  ])
})

it('begins once the whole record is here, and not at all when it does not come', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { database, start } = await engineOf()
  store.set(userConfigAtom, { syncedUid: undefined })
  const events: string[] = []
  let online = false
  setSyncTransport({
    sync: async () => {
      events.push('pull')
      const data = { time: 1, more: false, rows: {}, deleted: {} }
      return online ? { code: 200, data } : null
    },
    push: async () => null,
  })
  const work = async () => String(events.push('import'))
  await expect(start(work)).rejects.toThrow()
  expect(events).toEqual(['pull'])
  online = true
  await start(work)
  expect(events).toEqual(['pull', 'pull', 'import'])
  // A failed sync is made good first.
  store.set(userConfigAtom, { syncStatus: -1 })
  await start(work)
  // The first three events belong to the starts above: a failed pull, then a pull and its import.
  expect(events.slice(3)).toEqual(['pull', 'import'])
  await database.close()
})

it('waits for a silent server once, and says for what', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { database, engine, start } = await engineOf()
  store.set(userConfigAtom, { syncedUid: undefined })
  let giveUp = (_: null) => {}
  const sync = vi.fn(
    () =>
      new Promise<null>((resolve) => {
        giveUp = resolve
      }),
  )
  setSyncTransport({ sync, push: async () => null })
  // This pull is already under way when the run starts, and the run waits for it instead of asking
  // again, hence one call of `sync`.
  void nmSync(database, ME)
  const run = start(async () => '')
  // The engine tells of syncing only after 500 ms, so the answer is held back until then.
  await vi.waitFor(() => expect(engine.get().isSyncing).toBe(true))
  giveUp(null)
  await expect(run).rejects.toThrow()
  expect(sync).toHaveBeenCalledTimes(1)
  expect(engine.get()).toMatchObject({ stage: 'failed', isSyncing: undefined })
  await database.close()
})

// Another user gets the initial state from `get`, even though the run failed; with only the
// account changed, the owner still sees the failure.
it.each([
  ['user', () => store.set(userInfoAtom, { uid: 'other' }), IDLE],
  [
    'account',
    () => store.set(importSettingAtom, { doubanUserId: 'wang' }),
    { ...IDLE, stage: 'failed', error: expect.any(Error), resumesAt: undefined },
  ],
] as const)(
  'ends when the %s is another, in the middle of a long wait',
  async (_, change, seen) => {
    const { database, engine, start } = await engineOf()
    let waiting = () => {}
    const isWaiting = new Promise<void>((resolve) => {
      waiting = resolve
    })
    const run = start(async (run) => {
      waiting()
      await run.wait(60_000)
      await run.storeSettings({ doubanLastGuid: 'guid' })
      return 'done'
    })
    await isWaiting
    // The wait is 60 seconds, which leaves ten for a slow machine.
    expect(engine.get().resumesAt).toBeGreaterThan(Date.now() + 50_000)
    await change()
    await expect(run).rejects.toThrow()
    expect(engine.get()).toEqual(seen)
    expect(store.get(importSettingAtom).doubanLastGuid).toBe('')
    await database.close()
  },
)

it('does not begin for the next user what has waited for the end of another run', async () => {
  const { database, start } = await engineOf()
  const first = start(async (run) => {
    await run.wait(60_000)
    return ''
  })
  const work = vi.fn(async () => '')
  const second = start(work, 'other')
  // Both promises get their handlers before the user changes, so neither rejection goes unhandled.
  const ends = Promise.allSettled([first, second])
  await store.set(userInfoAtom, { uid: 'other' })
  const reason = expect.any(ImportGivenUp)
  expect(await ends).toEqual([
    { status: 'rejected', reason },
    { status: 'rejected', reason },
  ])
  // The second call remembered its user before waiting and checks again once the slot is free, so
  // it ends before its work.
  expect(work).not.toHaveBeenCalled()
  await database.close()
})
