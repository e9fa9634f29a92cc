import { expect, test } from './app.js'

test('the first screen comes with little script', async ({ page, server }) => {
  const session = await page.context().newCDPSession(page)
  await session.send('Network.enable')
  const scripts = new Set<string>()
  let bytes = 0
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script') scripts.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) bytes += encodedDataLength
  })
  await page.goto(server.address)
  await page.getByTestId('tab-bar').waitFor()
  expect(bytes).toBeGreaterThan(100_000)
  expect(bytes).toBeLessThan(700_000)
})
