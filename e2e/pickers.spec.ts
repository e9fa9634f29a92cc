import type { Page } from '@playwright/test'
import { expect, test } from './app.js'

const picked = (page: Page) => page.getByTestId('picked')
const wheel = (page: Page, name: string) => page.getByTestId(`wheel-${name}`)
const confirm = (page: Page) => page.getByTestId('picker-confirm').click()

/** What the wheels say to a screen reader, and what is drawn in their middle, must agree. */
async function expectWheels(page: Page, values: Record<string, string>) {
  for (const [name, value] of Object.entries(values)) {
    await expect(wheel(page, name)).toHaveAttribute('aria-valuetext', value)
    const inMiddle = () =>
      wheel(page, name).evaluate((element) => {
        const { top, height } = element.getBoundingClientRect()
        const rows = [...element.querySelectorAll('div')].filter((row) => {
          const box = row.getBoundingClientRect()
          return box.height < 60 && Math.abs(box.top + box.height / 2 - top - height / 2) < 2
        })
        return rows.map((row) => row.textContent).find(Boolean)
      })
    await expect.poll(inMiddle).toBe(value)
  }
}

async function turn(page: Page, name: string, ...keys: string[]) {
  await wheel(page, name).focus()
  for (const key of keys) await page.keyboard.press(key)
}

test.beforeEach(async ({ page }) => {
  await page.goto('/#showcase')
  await page.getByTestId('showcase-pickers').click()
  await expect(page.getByTestId('open-date')).toBeVisible()
})

test('the date picker keeps to the days that a month has', async ({ page }) => {
  await page.getByTestId('open-date').click()
  await expectWheels(page, { year: '2024年', month: '1月', day: '31日' })
  await turn(page, 'month', 'ArrowDown')
  await expectWheels(page, { month: '2月', day: '29日' })
  await turn(page, 'year', 'ArrowUp')
  await expectWheels(page, { year: '2023年', day: '28日' })
  await confirm(page)
  await expect(picked(page)).toHaveText('stime 2023-02-28 08:15')
})

test('the date can be forgotten, also in a low window', async ({ page }) => {
  await page.getByTestId('open-date').click()
  await page.setViewportSize({ width: 640, height: 360 })
  await expect(page.getByTestId('date-picker')).toBeInViewport({ ratio: 1 })
  await expect(wheel(page, 'day')).toBeInViewport({ ratio: 1 })
  await expectWheels(page, { year: '2024年', month: '1月', day: '31日' })
  await page.getByTestId('picker-forgot').click()
  await expect(picked(page)).toHaveText('stime -1')
  await expect(page.getByTestId('date-picker')).toHaveCount(0)
})

test('a wheel follows the finger, rolls on and gives its value at once', async ({ page }) => {
  await page.getByTestId('open-time').click()
  await page.getByTestId('picker-tab-time').click()
  await expectWheels(page, { hour: '18', minute: '30' })
  const box = await wheel(page, 'hour').boundingBox()
  if (!box) throw new Error('no wheel')
  const x = box.x + box.width / 2
  const y = box.y + box.height / 2
  await page.mouse.click(x, y - 80)
  await expectWheels(page, { hour: '16' })
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x, y + 60, { steps: 3 })
  await page.mouse.move(x, y + 120, { steps: 3 })
  await page.mouse.up()
  // Without waiting for the wheel to stand still.
  const hour = await wheel(page, 'hour').getAttribute('aria-valuetext')
  expect(Number(hour)).toBeLessThan(15)
  await confirm(page)
  await expect(picked(page)).toHaveText(`2024-05-01 ${hour}:30`)
})

test('the area wheels depend on each other and stay where they were left', async ({ page }) => {
  await page.getByTestId('open-area').click()
  await expectWheels(page, { province: '上海市', city: '上海市', county: '黄浦区' })
  await turn(page, 'province', 'ArrowDown')
  await expectWheels(page, { province: '江苏省', city: '南京市', county: '玄武区' })
  await turn(page, 'city', 'ArrowDown')
  await page.getByTestId('picker-cancel').click()
  await expect(picked(page)).toHaveText('cancelled')
  await expect(page.getByTestId('area-picker')).toHaveCount(0)
  await page.getByTestId('open-area').click()
  await expectWheels(page, { province: '江苏省', city: '无锡市' })
  await confirm(page)
  await expect(picked(page)).toHaveText(/^江苏省 无锡市 \S+$/)
})

test('a colour is mixed by sliders and digits, and a wrong one is refused', async ({ page }) => {
  await page.getByTestId('open-color').click()
  const dialog = page.getByTestId('color-picker')
  const digits = dialog.getByTestId('color-hex')
  await expect(digits).toHaveValue('#FF3B30')
  await dialog.getByTestId('color-saturation').focus()
  await page.keyboard.press('Home')
  await expect(digits).toHaveValue('#FFFFFF')
  // White has no hue, yet the one that was chosen comes back.
  await page.keyboard.press('End')
  await expect(digits).toHaveValue('#FF0E00')
  await digits.fill('#12')
  await confirm(page)
  await expect(dialog.getByRole('alert')).toHaveText('请输入合法的 HEX 色值（如 #FF3B30）')
  await digits.fill('0af')
  await confirm(page)
  await expect(picked(page)).toHaveText('#00AAFF')
  await page.getByTestId('open-color').click()
  await expect(digits).toHaveValue('#FF3B30')
})
