/*
 * Drives the season tabs and episode cards of a TV series through the running app. One test pits
 * quick season changes against slow and failing answers; the other follows the playing places of
 * episodes between the cards, the player and a second device. Both put one series on the server
 * before they sign in, so the app finds it there, and then open it from the home list. The steps
 * of the second test build on one another: a place reached in one is expected in the next, so they
 * can't be reordered or run alone.
 */
import type { Page } from '@playwright/test'
import type { SyncRow } from '../src/types/sync.js'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, goBack, holdUp, IN_PLACE, type Server, test } from './app.js'
import { entryOf, letIntoDrive, place, seenPlaces, video } from './drive.js'
import { changeElsewhere, returnToApp } from './other-device.js'

test.use({ outside: 'stand-in' })

/** Signs in to an account that has one series. */
async function signInWith(app: Page, server: Server, email: string, series: Omit<SyncRow, 'id'>) {
  const grant = await enter(server, email)
  // The spread comes last, so the caller's fields win over these defaults: the imported series
  // replaces the origin, the linked one replaces the tickets with its drive link.
  const work = { type: 2, origin: 'tmdb', tickets: '{"mediaType":"tv"}', created_at: 1, ...series }
  await addRecord(server, grant, { user_items: [{ id: rowId(grant, 1), ...work }] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  return rowId(grant, 1)
}

async function openSeries(app: Page) {
  await app.getByTestId('head-tab-movie').click()
  // A Playwright click fails on more than one match, so this needs an account with a single
  // series, and the filter to drop entries that are in the page but not shown.
  await app.getByTestId('home-list-item').filter({ visible: true }).click()
}

const cards = (app: Page) => app.getByTestId('episode-card')
const season = (app: Page, number: number) => app.getByTestId(`season-${number}`)

test('an imported series shows its seasons, of which the one tapped last counts', async ({
  app,
  server,
}) => {
  await signInWith(app, server, 'imported', {
    title: 'Fleabag',
    origin: 'letterboxd',
    did: '27328',
    extra: JSON.stringify({ letterboxd: { tmdbId: '27304', mediaType: 'tv' } }),
  })
  await openSeries(app)
  await expect(season(app, 10)).toHaveAttribute('aria-selected', 'true')
  await expect(cards(app).first()).toContainText('22:00')

  // Relayed requests carry their real target in a header, so the address alone would not tell the
  // seasons apart. The number expected here is the tmdbId from extra, not the record's did, and
  // the closing question mark keeps season 1 from matching season 10.
  const asked = (number: number) =>
    app.waitForRequest((request) =>
      (request.headers()['x-relay-url'] ?? '').includes(`/tv/27304/season/${number}?`),
    )
  // With only season 9 held, the answer to the earlier tap comes last. An app that took answers in
  // order of arrival would jump back from 8 to 9.
  const release = await holdUp(app, '**/relay**', '/season/9?')
  const both = Promise.all([asked(9), asked(8)])
  // Both clicks run in one call inside the page, so it gets no time to redraw or cover the tabs
  // between them, as it would with two Playwright clicks.
  await season(app, 9).evaluate((tab) => {
    const next = tab.parentElement?.querySelector<HTMLElement>('[data-testid="season-8"]')
    if (tab instanceof HTMLElement) tab.click()
    next?.click()
  })
  await both
  await expect(season(app, 8)).toHaveAttribute('aria-selected', 'true')
  release()
  // The indicator waits for both.
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  // The same check as before the release, now that the late answer for 9 is in.
  await expect(season(app, 8)).toHaveAttribute('aria-selected', 'true')

  await app.unroute('**/relay**')
  await app.route('**/relay**', (route) => route.abort())
  await season(app, 7).click(IN_PLACE)
  await expect(app.getByTestId('season-retry')).toHaveText('加载失败，点击重试')
  await app.unroute('**/relay**')
  await app.getByTestId('season-retry').click(IN_PLACE)
  await expect(cards(app).first()).toContainText('第 1 集')
  await expect(season(app, 7)).toHaveAttribute('aria-selected', 'true')
})

test('episodes beside the linked file can be played, each from its own place', async ({
  app,
  server,
}) => {
  const email = 'linked'
  const folder = entryOf('北境邮差 第二季')
  const file = entryOf('第3集.mp4')
  // The cursor is a string of seconds: '750' shows as 12:30, since 12 × 60 + 30 = 750, and '65' as
  // 01:05.
  const play = (episode: number, cursor: string) => {
    const { drive_id: driveId, file_id: fileId } = entryOf(`第${episode}集.mp4`)
    return { driveId, fileId, cursor, season: 2, episode }
  }
  // The linked file is episode 3, while play names another episode of the same folder, so the test
  // can tell what is linked from what was played last.
  const link = {
    mediaType: 'tv',
    driveId: file.drive_id,
    fileId: file.file_id,
    name: file.name,
    size: file.size,
    idPath: `/root/series/${folder.file_id}`,
    filePath: `/资源盘/剧集/${folder.name}`,
  }
  const id = await signInWith(app, server, email, {
    title: '北境邮差',
    did: '27328',
    stime: Date.now(),
    tickets: JSON.stringify({ ...link, play: play(2, '750') }),
  })
  await letIntoDrive(app)
  await app.getByTestId('tab-Home').click()

  // Counting starts before the series is opened, so the first listing of the folder is included;
  // the refreshes further down must not add a second.
  let listings = 0
  app.on('request', (request) => {
    if (request.headers()['x-relay-url']?.includes('/files?')) listings += 1
  })
  // Holding the series data keeps the page in its unfinished state long enough to measure where
  // the start time stands. It must not move when the seasons come in.
  const answer = await holdUp(app, '**/relay**', '/tv/')
  await openSeries(app)
  const start = app.getByTestId('timeline-stime')
  await expect(start).toBeInViewport({ ratio: 1 })
  await expect(app.getByTestId('seasons-to-come')).toBeInViewport({ ratio: 1 })
  const top = async () => (await start.boundingBox())?.y
  const before = await top()
  answer()

  // The comma after the number is part of the name of an episode that can be played, and the
  // single digit limits the match to episodes 1 to 9.
  const playable = app.getByRole('button', { name: /^第 \d 集, / })
  await expect(playable.first()).toHaveAccessibleName('第 1 集, 50:00')
  await expect(playable.nth(1)).toHaveAccessibleName('第 2 集, 12:30 / 50:00')
  expect(await top()).toBe(before)

  await test.step('what another device plays does not take the other places away', async () => {
    const tickets = JSON.stringify({ ...link, play: play(1, '65') })
    await changeElsewhere(server, email, { user_items: [{ id, tickets }] })
    // Each attempt returns to the app anew, and the short timeout inside ends a vain one early so
    // that the next can follow.
    await expect(async () => {
      await returnToApp(app)
      await expect(playable.first()).toHaveAccessibleName(/01:05 \/ 50:00/, { timeout: 3000 })
    }).toPass()
    // The record now names episode 1 as played last, so the place of episode 2 has to survive
    // without it.
    await expect(playable.nth(1)).toHaveAccessibleName(/12:30 \/ 50:00/)
    expect(listings).toBe(1)
  })

  await test.step('a tap on another episode while the player comes up changes nothing', async () => {
    // The card is fetched beforehand and clicked from within the page, because a normal click
    // would wait for as long as the player covers it.
    const next = await app.getByRole('button', { name: /^第 3 集, / }).elementHandle()
    await playable.nth(1).click(IN_PLACE)
    await app.getByTestId('player').waitFor()
    await next?.evaluate((card) => card instanceof HTMLElement && card.click())
    await expect.poll(() => place(app)).toBeGreaterThan(751)
    await goBack(app)
    // Together the two checks allow 12:31 to 12:59: the place has moved on from 12:30, with room
    // for a slow run.
    await expect(playable.nth(1)).toHaveAccessibleName(/12:[345]\d \/ 50:00/)
    await expect(playable.nth(1)).not.toHaveAccessibleName(/12:30/)
    await expect(playable.nth(2)).toHaveAccessibleName('第 3 集, 50:00')
    await expect.poll(async () => (await seenPlaces(server)).at(-1)?.name).toBe('第2集.mp4')
  })

  await test.step('a tap plays an episode, whose new place shows at once', async () => {
    // The second click of the pair must not open another player, as a single step back has to
    // leave none.
    await playable.nth(1).dblclick(IN_PLACE)
    await expect.poll(() => place(app)).toBeGreaterThan(750)
    await video(app).evaluate((film: HTMLVideoElement) => {
      film.currentTime = 1200
    })
    await expect.poll(() => place(app)).toBeGreaterThan(1201)
    await goBack(app)
    await expect(app.getByTestId('player')).toHaveCount(0)
    // Read once, without polling, because the new place has to be there as soon as the player is
    // gone. From '播放 2集 20:02' the split takes '20:02', which the card must show as well.
    const button = await app.getByTestId('item-play').textContent()
    expect(button).toMatch(/^播放 2集 20:0\d$/)
    const [, time] = button?.split('集 ') ?? []
    expect(await playable.nth(1).getAttribute('aria-label')).toBe(`第 2 集, ${time} / 50:00`)
  })

  await test.step('the folder is that of the newest season', async () => {
    await season(app, 1).click(IN_PLACE)
    await expect(season(app, 1)).toHaveAttribute('aria-selected', 'true')
    // While the cards are still loading, a count of zero would prove nothing.
    await expect(cards(app).first()).toBeVisible()
    await expect(playable).toHaveCount(0)
  })

  await app.getByTestId('item-timeline').evaluate((list) => {
    list.scrollTop = list.scrollHeight
  })
  await app.getByTestId('item-folder').click(IN_PLACE)
  const entries = app.getByTestId('drive').getByTestId('drive-entry')
  await expect(entries.filter({ hasText: file.name })).toBeVisible()
})
