import { expect, test } from './app.js'

test('the first screen comes quickly and with little script', async ({ browser, server }) => {
  const times: number[] = []
  let bytes = 0
  // A machine that is busy elsewhere slows one start, hardly three.
  for (let start = 0; start < 3; start += 1) {
    const context = await browser.newContext({ baseURL: server.address })
    const page = await context.newPage()
    const session = await context.newCDPSession(page)
    await session.send('Network.enable')
    const scripts = new Set<string>()
    bytes = 0
    session.on('Network.responseReceived', ({ requestId, type }) => {
      if (type === 'Script') scripts.add(requestId)
    })
    session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
      if (scripts.has(requestId)) bytes += encodedDataLength
    })
    const started = Date.now()
    await page.goto('/')
    await page.getByTestId('tab-bar').waitFor()
    times.push(Date.now() - started)
    await context.close()
  }
  expect(Math.min(...times)).toBeLessThan(1500)
  expect(bytes).toBeGreaterThan(100_000)
  expect(bytes).toBeLessThan(700_000)
})
