/*
 * Plays a film of the drive in a real page and checks which second it starts from and which place
 * the record keeps afterwards. The tests seed an account with a work whose `tickets` name a file
 * and a second, sign in, and open the work's page; `openWork` does this wherever the device is let
 * into the drive. The place is then read in two ways: from the position of the video while it
 * plays, and from the label of the play button once the player has gone. A change from another
 * device reaches the page through `changeElsewhere` followed by `returnToApp`, in that order.
 */
import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, goBack, holdUp, IN_PLACE, openRoute, type Server, test } from './app.js'
import { entryOf, letIntoDrive, place, seenPlaces, video } from './drive.js'
import { changeElsewhere, returnToApp } from './other-device.js'

test.use({ outside: 'stand-in' })

/** The link to a file of the drive, as a record holds it. */
function linkTo(name: string) {
  const { drive_id: driveId, file_id: fileId } = entryOf(name)
  return { driveId, fileId, name }
}

/** An address that fails sooner again is given up. */
const FRESH_MS = 11_000

/** A film of 70 minutes with subtitles. */
const FILM = 'La La Land (2016).mkv'

/**
 * The record keeps tickets as JSON text, with the file named twice: at the top as the link and
 * inside `play` beside the second. The cursor is written as a string, so 600 becomes "600", which
 * the button shows as 10:00.
 */
const ticketsOf = (name: string, cursor: number): string => {
  const link = linkTo(name)
  const { driveId, fileId } = link
  return JSON.stringify({ ...link, play: { driveId, fileId, cursor: String(cursor) } })
}

/** Opens the page of a work whose video was left at a second. */
async function openWork(app: Page, server: Server, name: string, cursor: number) {
  // The name becomes part of the address, so tests that pass different names don't share an
  // account or its kept place.
  const email = `player-${name}`
  const grant = await enter(server, email)
  const id = rowId(grant, 1)
  const work = { id, title: '爱乐之城', type: 1, tickets: ticketsOf(FILM, cursor) }
  // Twenty long notes make the timeline higher than its window. A shorter list couldn't be
  // scrolled, and the `scrollTop` that the first test sets would fall back to 0.
  const feeds = Array.from({ length: 20 }, (_, i) => ({
    id: rowId(grant, `note-${i}`),
    user_item_id: id,
    created_at: Date.now(),
    content: '又看了一遍，结尾还是最好的一段。'.repeat(4),
  }))
  await addRecord(server, grant, { user_items: [work], feeds })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await letIntoDrive(app)
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('home-list-item').click()
  // Callers use the play button right away, so the page of the work has to be there before this
  // returns.
  await app.getByTestId('item-footer').waitFor()
  return { email, id }
}

const button = (app: Page) => app.getByTestId('item-play')

/** Waits until the film has played on from a second, and not from much later. */
async function playsFrom(app: Page, second: number): Promise<void> {
  // Being exactly at the second would only prove the jump, so the position has to pass it. With
  // 600, anything above 600 and below 620 will do; a film that started somewhere later fails the
  // second check.
  await expect.poll(() => place(app)).toBeGreaterThan(second)
  expect(await place(app)).toBeLessThan(second + 20)
}

test('a film goes on where it was left, and the record shows the new place at once', async ({
  app,
  server,
}) => {
  const { email, id } = await openWork(app, server, 'film', 600)
  await expect(button(app)).toHaveText('播放 10:00')
  const list = app.getByTestId('item-timeline')
  await list.evaluate((element) => {
    element.scrollTop = 60
  })
  await button(app).click(IN_PLACE)
  await playsFrom(app, 600)

  await app.setViewportSize({ width: 844, height: 390 })
  await app.touchscreen.tap(400, 100)
  await app.getByTestId('player-subtitles').click()
  await app.getByText('English').click()
  // Second 1201 is 20:01, one second into the line that reads 00:20:00.
  await video(app).evaluate((film: HTMLVideoElement) => {
    film.currentTime = 1201
  })
  await expect(app.getByTestId('player-lines')).toHaveText('It is 00:20:00')
  await app.setViewportSize({ width: 390, height: 844 })

  // Every text that the button has shown since the player went.
  const shown = app.evaluate(
    () =>
      new Promise<string[]>((resolve) => {
        // A set keeps each different text once, however many frames show it. One entry at the end
        // therefore means that the old place never flashed up before the new one.
        const texts = new Set<string>()
        const look = () => {
          if (document.querySelector('[data-testid="player"]')) return requestAnimationFrame(look)
          // A missing button counts as an empty text, so a frame without it would add a second
          // entry and fail the test too.
          texts.add(document.querySelector('[data-testid="item-play"]')?.textContent ?? '')
          return requestAnimationFrame(look)
        }
        look()
        // The recording ends at the first key press, which the test sends once the place has been
        // kept.
        addEventListener('keydown', () => resolve([...texts]))
      }),
  )
  // The recording was started without waiting for it, since it resolves only on a key that is
  // pressed further down. It has to run already while the player closes.
  await goBack(app)
  await expect.poll(async () => (await seenPlaces(server)).at(-1)?.name).toBe(FILM)
  await app.keyboard.press('Shift')
  const texts = await shown
  expect(texts).toHaveLength(1)
  // The film plays on for a moment after the jump to 20:01, so the seconds are left open.
  expect(texts[0]).toMatch(/^播放 20:\d\d$/)
  expect(await list.evaluate((element) => element.scrollTop)).toBe(60)

  // Another device goes back to where it was.
  const tickets = ticketsOf(FILM, 600)
  // The change, the return and the look are repeated together until the button follows. The short
  // limit on the look leaves time for further rounds.
  await expect(async () => {
    await changeElsewhere(server, email, { user_items: [{ id, tickets }] })
    await returnToApp(app)
    await expect(button(app)).toHaveText('播放 10:00', { timeout: 3000 })
  }).toPass()
})

test('the button of the subtitles rests, and comes back by mouse and by keys', async ({
  app,
  server,
}) => {
  test.slow()
  await openWork(app, server, 'subtitles', 600)
  await button(app).click()
  await playsFrom(app, 600)
  // Inside this test the name hides the imported `place`; `playsFrom` still reads the position
  // through the import.
  const place = app.getByTestId('player-subtitles-place')
  await expect(place).toHaveCSS('opacity', '0')
  await app.mouse.move(200, 400)
  await expect(place).toHaveCSS('opacity', '1')
  // The button has to fade again first, or the check after Tab would pass on what the mouse had
  // brought back.
  await expect(place).toHaveCSS('opacity', '0')
  await app.keyboard.press('Tab')
  await expect(place).toHaveCSS('opacity', '1')
})

/** As a browser does that has let go of a film; its cache would hide that the address has run out. */
const fetchAgain = (app: Page) =>
  video(app).evaluate((film: HTMLVideoElement) => {
    // A changed `src` makes the browser load the film anew. The load is expected to fail, and
    // `play()` then rejects, so its rejection is swallowed in the page.
    film.src += '&again'
    film.play().catch(() => {})
  })

test('a film goes on at its second once its address has run out or the network was away', async ({
  app,
  server,
}) => {
  await openWork(app, server, 'again', 1800)
  await button(app).click()
  await playsFrom(app, 1800)
  await fetch(`${server.outside}/films/end`, { method: 'POST' })
  await fetchAgain(app)
  // The mark disappears only when the player puts another address in place of the failed one.
  await expect(video(app)).not.toHaveAttribute('src', /again/)
  await playsFrom(app, 1800)

  // The second failure has to come late enough after the first, or it would count as an address
  // that fails again too soon.
  await app.waitForTimeout(FRESH_MS)
  await fetch(`${server.outside}/films/end`, { method: 'POST' })
  await app.route('**/relay', (route) => route.abort())
  await fetchAgain(app)
  await expect(app.getByTestId('player-interrupted')).toBeVisible()
  await app.unroute('**/relay')
  await app.getByTestId('player-try-again').click()
  // The film played on during the wait, so it must resume after 1811 and not at the 1800 of the
  // record.
  await playsFrom(app, 1800 + FRESH_MS / 1000)
})

test('a device that was not let into the drive says where to let it in', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'shut')
  const work = { id: rowId(grant, 1), title: '爱乐之城', type: 1, tickets: ticketsOf(FILM, 600) }
  await addRecord(server, grant, { user_items: [work] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'shut')
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('home-list-item').click()
  await button(app).click()
  await expect(app.getByTestId('player-closed')).toContainText('在“我的”里重新授权')
  // Missing permission must not be reported as a lost file.
  await expect(app.getByText('文件失效')).toHaveCount(0)
  await goBack(app)
  // The failed attempt leaves the kept place at 600 seconds.
  await expect(button(app)).toHaveText('播放 10:00')
})

test('a film keeps its place when the app is cut off', async ({ app, server, context }) => {
  await openWork(app, server, 'cut', 1800)
  await button(app).click()
  await playsFrom(app, 1800)
  await video(app).evaluate((film: HTMLVideoElement) => {
    film.currentTime = 3000
  })
  // As long as it takes until the next place is kept. Nothing of a page runs when it crashes.
  await app.waitForTimeout(6000)
  // A page of the same context shares its storage, so it finds the sign-in and whatever the
  // crashed page had kept.
  const next = await context.newPage()
  // The navigation rejects because the page dies, which is the aim here.
  await app.goto('chrome://crash').catch(() => {})
  await next.goto('/')
  await next.getByTestId('home-list-item').click()
  // 3000 seconds are 50:00, and the few seconds played since stay within that minute. The place
  // from before the jump would read 30:00.
  await expect(button(next)).toHaveText(/播放 50:/)
})

test('impatient use: two taps, leaving before it plays, another screen over it', async ({
  app,
  server,
}) => {
  // 4198 seconds are 01:09:58, two seconds before the end of the film.
  const { email, id } = await openWork(app, server, 'haste', 60 * 70 - 2)
  const answer = await holdUp(app, '**/relay**')
  await button(app).dblclick()
  await expect(app.getByTestId('player')).toHaveCount(1)
  await goBack(app)
  await expect(app.getByTestId('player')).toHaveCount(0)
  // The held answer arrives after the player has closed; it must neither open the player again nor
  // move the place.
  answer()
  await expect(button(app)).toHaveText('播放 01:09:58')

  // Seen to its end, it begins anew.
  await button(app).click()
  await playsFrom(app, 0)
  await openRoute(app.getByTestId('player'), 'About')
  await expect.poll(() => video(app).evaluate((film: HTMLVideoElement) => film.paused)).toBe(true)

  // Another device links another film meanwhile.
  const tickets = ticketsOf('沙丘 (2021).mp4', 300)
  await changeElsewhere(server, email, { user_items: [{ id, tickets }] })
  // The first step back leaves the screen on top, the second the player.
  await goBack(app)
  await goBack(app)
  await returnToApp(app)
  await expect(button(app)).toHaveText('播放 05:00')
})
