import type { Locator, Page } from '@playwright/test'

export const centre = async (target: Locator) => {
  const box = await target.boundingBox()
  if (!box) throw new Error('not on screen')
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

/** Puts a finger down, waits, draws it by some points down (or up) and lifts it. */
export async function draw(page: Page, target: Locator, way: number, holdMs = 0, restMs = 150) {
  const { x, y } = await centre(target)
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', moved = 0) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x, y: y + moved }],
    })
  await touch('touchStart')
  await page.waitForTimeout(holdMs)
  for (let step = 1; step <= 10; step++) await touch('touchMove', (way * step) / 10)
  await page.waitForTimeout(restMs)
  await touch('touchEnd')
}
