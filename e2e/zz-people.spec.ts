import { signIn } from './accounts.js'
import { test } from './app.js'

test.use({ outside: 'stand-in', people: 'some' })

test('look', async ({ app, server }) => {
  test.setTimeout(120_000)
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'xiaoman@example.com')
  await app.getByTestId('loading-overlay').waitFor({ state: 'detached' })
  await app.waitForTimeout(3000)
  const shot = (name: string) => app.screenshot({ path: `/tmp/shots/${name}.png` })
  await shot('home-book')
  for (const type of ['movie', 'sound', 'show', 'entertainment']) {
    await app.getByTestId(`head-tab-${type}`).click()
    await app.waitForTimeout(1500)
    await shot(`home-${type}`)
  }
  await app.getByTestId('tab-Person').click()
  await app.waitForTimeout(2500)
  await shot('person')
  await app.getByTestId('person-labels').click()
  await app.waitForTimeout(1500)
  await shot('labels')
  console.log(
    await app
      .getByTestId(/tab-/)
      .evaluateAll((all) => all.map((e) => e.getAttribute('data-testid'))),
  )
})
