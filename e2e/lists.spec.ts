import type { Page } from '@playwright/test'
import { expect, test } from './app.js'
import { centre, draw } from './touch.js'

test.describe('a refreshed list', () => {
  const row = (page: Page, number: number) => page.getByText(`Row ${number}`, { exact: true })
  const scrollToEnd = (page: Page) =>
    page.getByTestId('list').evaluate((list) => {
      list.scrollTop = list.scrollHeight
    })

  test.beforeEach(async ({ page }) => {
    await page.goto('/#showcase')
    await page.getByTestId('showcase-lists').click()
    await expect(page.getByTestId('empty')).toBeVisible()
  })

  test('loads when its owner says so, by a pull and by keyboard', async ({ page }) => {
    const asked = page.getByTestId('asked')
    await page.getByTestId('list-Refreshing').click()
    await expect(page.getByTestId('loading')).toBeVisible()
    await expect(row(page, 1)).toBeVisible()
    await expect(asked).toHaveText('1 + 0')

    await draw(page, row(page, 3), 80)
    await expect(asked).toHaveText('1 + 0')
    await draw(page, row(page, 3), 180)
    await expect(asked).toHaveText('2 + 0')
    const refresh = page.getByTestId('list-refresh')
    await expect(refresh).toHaveAttribute('aria-busy', 'true')
    await expect(refresh).toHaveAttribute('aria-busy', 'false')

    await refresh.focus()
    await page.keyboard.press('Enter')
    await expect(asked).toHaveText('3 + 0')
  })

  test('loads page after page to the end, and a failed one again', async ({ page }) => {
    const asked = page.getByTestId('asked')
    await page.getByTestId('list-Refreshing').click()
    await expect(row(page, 1)).toBeVisible()
    await page.getByTestId('list-fails').click()
    await scrollToEnd(page)
    const retry = page.getByTestId('list-retry')
    await expect(retry).toBeVisible()
    await page.waitForTimeout(300)
    await expect(asked).toHaveText('1 + 1')

    await page.getByTestId('list-works').click()
    await retry.click()
    await expect(asked).toHaveText('1 + 2')
    await expect(row(page, 21)).toBeAttached()
    await expect(retry).toHaveCount(0)
    await scrollToEnd(page)
    await expect(asked).toHaveText('1 + 3')
    await expect(page.getByTestId('list-end')).toBeAttached()
    await scrollToEnd(page)
    await expect(row(page, 60)).toBeInViewport()
    await expect(asked).toHaveText('1 + 3')
  })

  test('that does not fill the screen loads more once somebody tries to scroll', async ({
    page,
  }) => {
    await page.getByTestId('list-three').click()
    await page.getByTestId('list-CanLoadMore').click()
    await page.waitForTimeout(300)
    await expect(page.getByTestId('asked')).toHaveText('0 + 0')
    await draw(page, row(page, 3), -60)
    await expect(page.getByTestId('asked')).toHaveText('0 + 1')
  })

  test('of 10,000 rows is never blank while it scrolls, and reads from top to bottom', async ({
    page,
  }) => {
    await page.getByTestId('list-10000').click()
    await expect(row(page, 1)).toBeVisible()
    const gaps = await page.getByTestId('list').evaluate(async (list) => {
      const found: number[] = []
      const { left, top, bottom } = list.getBoundingClientRect()
      for (let frame = 0; frame < 60; frame++) {
        list.scrollBy(0, 400)
        await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
        for (let y = top + 10; y < bottom; y += 60) {
          const seen = document.elementFromPoint(left + 60, y)
          const text = seen?.textContent || seen?.parentElement?.textContent || ''
          // Between two rows the list itself is seen, with the text of many.
          if (text === '') found.push(list.scrollTop)
        }
      }
      return found
    })
    expect(gaps).toEqual([])
    const inOrder = async () => {
      const read = (await page.getByTestId('list').innerText()).match(/\d+/g)?.map(Number) ?? []
      return read.length > 5 && read.every((number, i) => i === 0 || number > (read[i - 1] ?? 0))
    }
    await expect.poll(inOrder).toBe(true)
  })
})

test.describe('a sortable list', () => {
  const place = (page: Page, number: number) => page.getByTestId(`sortable-row-${number - 1}`)
  const order = (page: Page) => page.getByTestId('order')

  test.beforeEach(async ({ page }) => {
    await page.goto('/#showcase')
    await page.getByTestId('showcase-sorting').click()
    await expect(order(page)).toHaveText(/^1 2 3 4 5 /)
  })

  test('moves what a long press lifted, by finger and by mouse', async ({ page }) => {
    await draw(page, place(page, 1), 60 * 2.7, 500)
    await expect(order(page)).toHaveText(/^2 3 4 1 5 /)

    const { x, y } = await centre(place(page, 4))
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.waitForTimeout(500)
    await page.mouse.move(x, y - 60 * 1.3, { steps: 5 })
    await page.mouse.up()
    await expect(order(page)).toHaveText(/^2 3 1 4 5 /)
  })

  test('scrolls on while a row is held at its edge', async ({ page }) => {
    const list = await page.getByTestId('sortable').boundingBox()
    const { y } = await centre(place(page, 1))
    if (!list) throw new Error('not on screen')
    const { x } = await centre(place(page, 1))
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.waitForTimeout(500)
    await page.mouse.move(x, list.y + list.height - 10, { steps: 5 })
    await expect(page.getByText('List 40')).toBeInViewport()
    await page.mouse.up()
    await expect(order(page)).toHaveText(/^2 3 .* 40 1$/)
  })

  test('stays as it is after a swipe, a short press, or a long press on a button', async ({
    page,
  }) => {
    await draw(page, page.getByTestId('edit-2'), 100, 600)
    await draw(page, place(page, 2), 100)
    await draw(page, place(page, 6), -200)
    await expect
      .poll(() => page.getByTestId('sortable').evaluate((list) => list.scrollTop))
      .toBeGreaterThan(50)
    await expect(order(page)).toHaveText(/^1 2 3 4 5 /)
  })

  test('moves rows by keyboard and keeps the focus on them', async ({ page }) => {
    await expect(place(page, 1)).toHaveAccessibleName('1, 列表中的位置')
    await place(page, 1).focus()
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('ArrowDown')
    await expect(order(page)).toHaveText(/^2 3 1 4 5 /)
    await expect(place(page, 3)).toBeFocused()
    await page.getByTestId('edit-4').focus()
    await page.keyboard.press('Alt+ArrowUp')
    await expect(order(page)).toHaveText(/^2 3 4 1 5 /)
    await expect(page.getByTestId('edit-4')).toBeFocused()
  })
})
