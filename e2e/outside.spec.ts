import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

test.use({ outside: 'stand-in' })

const COVERS = [
  'c101.jpg',
  'https://image.tmdb.org/t/p/w342/c206.jpg',
  'http://lain.bgm.tv/pic/cover/l/c320.jpg',
  'https://is1-ssl.mzstatic.com/image/thumb/Podcasts/v4/c401.jpg/600x600bb.jpg',
]

test('covers of all catalogues show where the internet cannot be reached', async ({
  app,
  server,
}) => {
  await app.route(/^https?:\/\/(?!127\.0\.0\.1)/, (route) => route.abort())
  const grant = await enter(server, 'covers')
  const user_items = COVERS.map((image, i) => ({
    id: rowId(grant, i),
    title: `${i}`,
    type: 1,
    image,
    created_at: Date.now() - i,
  }))
  await addRecord(server, grant, { user_items })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'covers')

  const shown = () =>
    app
      .getByTestId('home-list-item')
      .locator('img')
      .evaluateAll(
        (images: HTMLImageElement[]) =>
          images.filter(({ src, naturalWidth }) => src.includes('/relay/') && naturalWidth > 0)
            .length,
      )
  await expect.poll(shown).toBe(COVERS.length)
})
