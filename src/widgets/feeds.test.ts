/*
 * Runs the two feeds against a test database and a mocked widget, and checks what reaches the home
 * screen, which cover files lie beside it and when nothing is sent. Each sync gets a request from
 * `requestFor`, and its result is read back from the last message or from the cover folder. The
 * signed-in user lives in the shared store, so a test signs out by writing an empty uid there,
 * also in the middle of a sync. The feeds are modules that outlive a single test, which is why
 * several syncs are forced. The last tests cover address clean-up and the order in which scheduled
 * requests run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import { type DownloadOptions, files } from '@/platform/files'
import type { WidgetConfig } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { keepCalendarTypes } from '@/views/calendar/chosen-types'
import { getCoverFilename, normalizeCoverUrl } from './calendar-covers'
import {
  type CalendarWidgetPayload,
  scheduleCalendarWidgetSync,
  syncCalendarWidget,
} from './calendar-feed'
import { feedTurns } from './feed-turns'
import {
  type FeedRequest,
  type MonthlyHeatmapPayload,
  syncMonthlyHeatmapWidget,
} from './heatmap-feed'

/**
 * Hoisted because `vi.mock` moves above the imports, and its factory could not reach an ordinary
 * constant declared here.
 */
const widget = vi.hoisted(() => ({
  sendMessageWithString: vi.fn<(key: string, message: string) => Promise<void>>(),
  reload: async () => {},
}))
vi.mock('@/platform/home-widget', async () => ({
  NmWidget: widget,
  widgetPictureFolder: async () => files.documents,
}))

const FOLDER = `${files.documents}calendar-covers/`
/**
 * Months count from 0, so this is 15 June, and `may` below passes 4.
 */
const NOW = new Date(2026, 5, 15)
const may = (day: number, hour = 12) => new Date(2026, 4, day, hour).getTime()
const cover = (name: string) => `https://covers.example/${name}.jpg`

/**
 * Null as long as no message has gone out in the running test, since the mock is reset before each
 * one.
 */
const lastSent = <T>(): T => JSON.parse(widget.sendMessageWithString.mock.lastCall?.[1] ?? 'null')

async function requestFor(
  items: Parameters<typeof databaseWith>[0],
  others: Partial<FeedRequest> = {},
): Promise<FeedRequest> {
  const database = await databaseWith(items)
  return { database, uid: ME, userSetting: {}, widgetConfig: {}, now: NOW, ...others }
}

// Each test starts signed in, with no recorded messages and with downloads that succeed at once:
// the file written simply contains its own address. Tests that need a failing or silent site
// replace this download themselves.
beforeEach(async () => {
  widget.sendMessageWithString.mockReset()
  await store.set(userInfoAtom, { uid: ME })
  vi.spyOn(files, 'download').mockImplementation((address, path) => files.write(path, address))
})
afterEach(() => files.remove(FOLDER))

test('the month is sent when it or its looks have changed, and for nobody it is empty', async () => {
  // The work started in May and ended on 15 June. Only the end falls into the month sent, so index
  // 14, the fifteenth day, is the single active one.
  const request = await requestFor([{ type: 2, stime: may(1), etime: NOW.getTime() }])
  expect(await syncMonthlyHeatmapWidget(request)).toBe(true)
  const month = lastSent<MonthlyHeatmapPayload>()
  expect(month).toMatchObject({ version: 1, year: 2026, month: 6, weekStartDay: 0, activeDays: 1 })
  expect([month.counts.length, month.counts[14], month.typeMasks[14]]).toEqual([30, 1, 2])

  // Only the hour differs. It changes `updatedAt`, which the comparison sets to 0, so the month
  // counts as already shown.
  expect(await syncMonthlyHeatmapWidget({ ...request, now: new Date(2026, 5, 15, 9) })).toBe(false)
  expect(await syncMonthlyHeatmapWidget({ ...request, force: true })).toBe(true)
  // The background is not part of the payload, yet it belongs to the signature and so leads to a
  // new message.
  const bg: WidgetConfig['bg'] = { selected: 'custom', data: [[1, 2, 3]] }
  expect(await syncMonthlyHeatmapWidget({ ...request, widgetConfig: { bg } })).toBe(true)

  // What was read for somebody who has left meanwhile stays away.
  await store.set(userInfoAtom, { uid: '' })
  // The request still carries the old uid while the store has none. Not even `force` gets past
  // that check; the request for nobody on the next line does, as its uid matches the store.
  expect(await syncMonthlyHeatmapWidget({ ...request, force: true })).toBe(false)
  expect(await syncMonthlyHeatmapWidget({ ...request, uid: '' })).toBe(true)
  expect(lastSent<MonthlyHeatmapPayload>().counts).toEqual(Array(30).fill(0))
})

test('the calendar shows each work once a day, four at most, of the chosen types', async () => {
  // Five works end on 3 May, at 10 to 14 o'clock. The day counts all five but lists four, latest
  // first: from "Work 4" down to "Work 1", so the earliest drops out.
  const busy = Array.from({ length: 5 }, (_, i) => ({ type: 1 as const, etime: may(3, 10 + i) }))
  // A step on the morning of the day on which the same work ends at noon. The day must still count
  // it once, hence `n: 1` below.
  const steps = [{ stepInfo: [{ step: 1, time: new Date(may(9, 8)).toISOString() }] }]
  // The title begins with blanks and has 30 characters that take two UTF-16 units each. Expected
  // are 24 whole characters without the blanks; cutting by units would leave 12 or split a pair.
  const read = {
    id: 'read',
    title: `  ${'𠮷'.repeat(30)}`,
    type: 2 as const,
    etime: may(9),
    time_info: steps,
  }
  // Left out for its type, as only types 1 and 2 are chosen below; the next one is left out for
  // its day, 30 April.
  const listened = { id: 'heard', type: 3 as const, etime: may(20) }
  const old = { id: 'old', type: 1 as const, etime: new Date(2026, 3, 30).getTime() }
  const request = await requestFor([...busy, read, listened, old])
  await keepCalendarTypes([1, 2])
  expect(await syncCalendarWidget(request)).toBe(true)
  const { days } = lastSent<CalendarWidgetPayload>()
  expect(Object.keys(days).sort()).toEqual(['2026-05-03', '2026-05-09'])
  expect(days['2026-05-03']).toMatchObject({
    n: 5,
    items: [{ t: 'Work 4' }, {}, {}, { t: 'Work 1' }],
  })
  expect(days['2026-05-09']).toEqual({ n: 1, items: [{ t: '𠮷'.repeat(24), c: [237, 119, 138] }] })
  expect(await syncCalendarWidget(request)).toBe(false)
  // The choice of types outlives the test, so all five are put back for those that follow.
  await keepCalendarTypes([1, 2, 3, 4, 5])
})

test('covers lie beside the widget as long as it shows them', async () => {
  const filed = async () => (await files.list(FOLDER)).map(({ name }) => name).sort()
  const names = (...covers: string[]) => covers.map((name) => getCoverFilename(cover(name))).sort()
  const request = await requestFor([
    { id: 'first', type: 1, etime: may(3, 10), image: cover('first') },
    { id: 'second', type: 1, etime: may(3, 11), image: cover('second') },
    { id: 'lost', type: 1, etime: may(5), image: cover('lost') },
  ])
  // One address fails. The sync must still finish and send that work, only without a file name.
  vi.mocked(files.download).mockImplementation(async (address, path) => {
    if (address.includes('lost')) throw new Error('404')
    await files.write(path, address)
  })
  vi.spyOn(console, 'warn').mockImplementation(() => {})

  await syncCalendarWidget(request)
  // Without a content mode, only the cover of the latest work of 3 May is filed, and the earlier
  // work gets no `f`.
  expect(await filed()).toEqual(names('second'))
  expect(lastSent<CalendarWidgetPayload>().days['2026-05-03']?.items.map(({ f }) => f)).toEqual([
    names('second')[0],
    undefined,
  ])

  // In this mode every work of a day needs its cover, so the first one of 3 May is fetched too.
  await syncCalendarWidget({ ...request, userSetting: { calendarContentMode: 'covers' } })
  expect(await filed()).toEqual(names('first', 'second'))

  // The widget still shows what it got before.
  widget.sendMessageWithString.mockRejectedValueOnce(new Error('full'))
  const titles: FeedRequest = { ...request, userSetting: { calendarContentMode: 'title' } }
  // The message fails, so the covers that the previous payload names have to stay, although the
  // new one would show titles only. Old files may go only once their replacement has arrived.
  await expect(syncCalendarWidget(titles)).rejects.toThrow('full')
  expect(await filed()).toEqual(names('first', 'second'))

  await store.set(userInfoAtom, { uid: '' })
  expect(await syncCalendarWidget({ ...request, uid: '' })).toBe(true)
  expect(lastSent<CalendarWidgetPayload>().days).toEqual({})
  expect(await filed()).toEqual([])
})

/** A site that says nothing, until the app gives it up. */
const silence = ({ signal }: DownloadOptions = {}) =>
  new Promise<void>((_, reject) =>
    signal?.addEventListener('abort', () => reject(new Error('given up'))),
  )

test('whoever signs out does not wait for their covers, and leaves none behind', async () => {
  vi.mocked(files.download).mockImplementation((address, path, options) =>
    address.includes('quick') ? files.write(path, address) : silence(options),
  )
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const request = await requestFor([
    { id: 'slow', type: 1, etime: may(4), image: cover('slow') },
    { id: 'quick', type: 1, etime: may(5), image: cover('quick') },
  ])
  const sync = syncCalendarWidget({ ...request, force: true })
  // One file in the folder means that the quick cover has come while the slow one is still
  // awaited, which is the moment to sign out.
  await vi.waitFor(async () => expect(await files.list(FOLDER)).toHaveLength(1))
  await store.set(userInfoAtom, { uid: '' })
  await sync
  // The titles alone: what came for somebody who has left is not shown.
  expect(widget.sendMessageWithString).toHaveBeenCalledTimes(1)
  // The sync for nobody clears the days and also removes the quick cover, which was already filed.
  expect(await syncCalendarWidget({ ...request, uid: '' })).toBe(true)
  expect(lastSent<CalendarWidgetPayload>().days).toEqual({})
  expect(await files.list(FOLDER)).toEqual([])
})

test('titles stand in the widget while a cover site says nothing, and the next change does not wait for it', async () => {
  vi.mocked(files.download).mockImplementation((_address, _path, options) => silence(options))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const titles = () =>
    Object.values(lastSent<CalendarWidgetPayload | null>()?.days ?? {})
      .flatMap(({ items }) => items)
      .map(({ t }) => t)
  const work = { type: 1, image: cover('silent') } as const
  const before = await requestFor([{ ...work, title: 'Before', etime: may(4) }])
  const after = await requestFor([{ ...work, title: 'After', etime: may(4) }])

  // Only these two are faked, so that database and file work goes on in real time while the
  // patience with a site can be skipped.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Forgets earlier calls but keeps the implementation; otherwise the wait below could be
  // satisfied by a download of an earlier sync.
  vi.mocked(files.download).mockClear()
  const alone = syncCalendarWidget({ ...before, force: true })
  await vi.waitFor(() => expect(files.download).toHaveBeenCalled())
  // A minute outlasts the patience with the silent site, so the sync ends by itself and still
  // reports that it has sent.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await alone).toBe(true)
  vi.useRealTimers()

  // On real timers again: the first run hangs on its cover after sending the titles, and the
  // second must get through within the second that `vi.waitFor` allows by default.
  scheduleCalendarWidgetSync(before, 0)
  await vi.waitFor(() => expect(titles()).toEqual(['Before']))
  scheduleCalendarWidgetSync(after, 0)
  await vi.waitFor(() => expect(titles()).toEqual(['After']))
  // Signing out ends the wait of the last run, so it does not reach into the next test.
  await store.set(userInfoAtom, { uid: '' })
})

test('covers of other sites come although the latest days are of one that says nothing', async () => {
  vi.mocked(files.download).mockImplementation((address, path, options) =>
    address.includes('silent') ? silence(options) : files.write(path, address),
  )
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Nine works on 10 to 18 May, all later than the one on 4 May whose cover can be had. If silent
  // downloads held every place until the patience with all covers ran out, that cover would never
  // be fetched.
  const latest = Array.from({ length: 9 }, (_, i) => ({
    type: 2 as const,
    etime: may(10 + i),
    image: `https://silent.example/${i}.jpg`,
  }))
  const request = await requestFor([{ type: 1, etime: may(4), image: cover('old') }, ...latest])
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.mocked(files.download).mockClear()
  const sync = syncCalendarWidget({ ...request, force: true })
  await vi.waitFor(() => expect(files.download).toHaveBeenCalled())
  // No further: files take real time, in which the patience with all covers must not run out.
  await vi.advanceTimersByTimeAsync(15_000)
  await sync
  vi.useRealTimers()
  const days = lastSent<CalendarWidgetPayload>().days
  expect(days['2026-05-04']?.items[0]?.f).toBe(getCoverFilename(cover('old')))
})

// Blanks go, scheme and host become lower case, and the default port 443 disappears while 81
// stays. This image host is also moved to another of its servers. Anything but a web address gives
// null.
test.each([
  [' HTTPS://IMG3.Doubanio.com:443/a.jpg?b ', 'https://img2.doubanio.com/a.jpg?b'],
  ['http://covers.example:81/a.jpg', 'http://covers.example:81/a.jpg'],
  ['file:///a.jpg', null],
  ['', null],
])('the cover at "%s" is fetched from %s', (address, url) => {
  expect(normalizeCoverUrl(address)).toBe(url)
})

test('of a burst the last request runs, and of those during a run the last one after it', async () => {
  vi.useFakeTimers()
  const ran: string[] = []
  // Replaced by every run, so calling it ends the one that runs at the moment; the run of "c" ends
  // with an error.
  let finish = () => {}
  const schedule = feedTurns<{ name: string; force?: boolean }>('sync', ({ name, force }) => {
    ran.push(force ? `${name}!` : name)
    return new Promise<void>((resolve, reject) => {
      finish = name === 'c' ? () => reject(new Error('broken')) : resolve
    })
  })
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  schedule({ name: 'a', force: true })
  schedule({ name: 'b' })
  await vi.advanceTimersByTimeAsync(800)
  // "b" takes the place of "a" but inherits its force, which the exclamation mark shows: a forced
  // request must not lose that to a later plain one.
  expect(ran).toEqual(['b!'])
  // Each timer is allowed to fire, so both requests arrive while "b" is running. Only one can
  // wait, and "c" pushes out "d".
  for (const name of ['d', 'c']) {
    schedule({ name })
    await vi.advanceTimersByTimeAsync(800)
  }
  expect(ran).toEqual(['b!'])
  finish()
  // No time passes; this only lets the promises settle, so that the waiting request can start.
  await vi.advanceTimersByTimeAsync(0)
  expect(ran).toEqual(['b!', 'c'])
  schedule({ name: 'e' }, 0)
  // "c" fails here. The error is logged and the turn is given back all the same, or "e" would wait
  // forever.
  finish()
  await vi.advanceTimersByTimeAsync(0)
  expect(error).toHaveBeenCalledWith('sync failed:', expect.any(Error))
  expect(ran).toEqual(['b!', 'c', 'e'])
  vi.useRealTimers()
})
