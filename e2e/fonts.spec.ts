/*
 * Follows the choice of a font through the settings: downloading one, naming one of the device,
 * and going back to the system's. Whether a font is really in use is judged by measuring the width
 * of a text before and after, and whether a download left anything behind by listing the stored
 * files in IndexedDB. The measurements therefore have to be taken before the font is changed.
 */
import type { Locator, Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, holdUp, openSetting, setMood, test, toast } from './app.js'

test.use({ outside: 'stand-in' })

async function openFonts(app: Page): Promise<void> {
  await openSetting(app, 'system')
  await app.getByTestId('font-family').click()
  await app.getByTestId('font-system').waitFor()
}

const row = (app: Page, font: string) => app.getByTestId(`font-${font}`)

const expectChosen = async (app: Page, font: string) => {
  await expect(row(app, font)).toHaveAttribute('aria-checked', 'true')
  // Exactly one row may be marked, so this also catches an old choice that was not cleared.
  await expect(app.getByTestId('font-setting').locator('[aria-checked="true"]')).toHaveCount(1)
}

/** Every font draws Latin letters in a width of its own. */
const widthOf = (text: Locator) =>
  text.evaluate((element) => {
    // A range measures the text itself; the element's own box could be as wide as its parent
    // whatever the font.
    const range = document.createRange()
    range.selectNodeContents(element)
    return range.getBoundingClientRect().width
  })

const fontFiles = (app: Page) =>
  app.evaluate(
    () =>
      new Promise<string[]>((resolve, reject) => {
        const opening = indexedDB.open('nomra')
        opening.onerror = () => reject(opening.error)
        opening.onsuccess = () => {
          const keys = opening.result.transaction('files').objectStore('files').getAllKeys()
          keys.onsuccess = () => {
            // An open connection could block a later upgrade or deletion of the database by the
            // app.
            opening.result.close()
            resolve(keys.result.map(String).filter((path) => path.includes('fonts')))
          }
        }
      }),
  )

test('the whole app is drawn in the chosen font, also after a restart and in a note', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'fonts')
  const user_items = [{ id: rowId(grant, 1), title: 'Solaris', type: 1, created_at: Date.now() }]
  await addRecord(server, grant, { user_items })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'fonts')
  const title = app.getByText('Solaris').first()
  const before = await widthOf(title)

  await openFonts(app)
  await expectChosen(app, 'system')
  await expect(row(app, 'LXGWWenKaiLite')).toContainText('10.5 MB')
  // The download is held until `font()` is called, so the second row is pressed while the first is
  // still on its way. That press must neither change the choice nor leave a second file.
  const font = await holdUp(app, '**/relay**', 'LXGW')
  await row(app, 'LXGWWenKaiLite').click()
  await row(app, 'SourceHanSerifSC').click()
  font()
  await expectChosen(app, 'LXGWWenKaiLite')
  expect(await fontFiles(app)).toEqual(['/documents/fonts/LXGWWenKaiLite-Regular.ttf'])
  await app.getByTestId('font-setting').getByTestId('header-back').click()
  await expect(app.getByTestId('font-family')).toContainText('楷体')

  await app.reload()
  await title.waitFor()
  // The width is measured after the reload, so the font must have been taken from storage and
  // applied again at the start.
  expect(await widthOf(title)).not.toBe(before)
  await title.click()
  await app.getByTestId('item-note').click()
  const note = app.frameLocator('[data-testid="note-editor"]').getByTestId('note-text')
  // The note is in a frame with a document and fonts of its own, so the font has to be loaded
  // there once more. The style alone would not show that, as it names a font whether or not it has
  // arrived; hence the look at `document.fonts`.
  const families = () =>
    note.evaluate((text) => ({
      asked: getComputedStyle(text).fontFamily.split(',')[0],
      loaded: [...document.fonts].map(({ family, status }) => `${family} ${status}`),
    }))
  const drawn = { asked: 'LXGWWenKaiLite', loaded: ['LXGWWenKaiLite loaded'] }
  await expect.poll(families).toEqual(drawn)
})

test('a font that does not come whole changes nothing and leaves nothing behind', async ({
  app,
  server,
}) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'no-fonts')
  await openFonts(app)
  for (const mood of ['nonsense', 'gone']) {
    await setMood(server, 'fonts', mood)
    await row(app, 'Yozai').click()
    await expect(app.getByText('下载失败，请检查网络后重试')).toBeVisible()
    await expectChosen(app, 'system')
    // The message must be gone before the next round, or that round could mistake the old one for
    // its own.
    await expect(app.getByText('下载失败，请检查网络后重试')).toHaveCount(0)
  }
  await setMood(server, 'fonts', 'stalled')
  await row(app, 'Yozai').click()
  await expect(row(app, 'Yozai')).toContainText('%')
  // It goes on behind another screen, and is still seen on the way back.
  await app.getByTestId('font-setting').getByTestId('header-back').click()
  await app.getByTestId('font-family').click()
  await expect(row(app, 'Yozai')).toContainText('%')
  await expectChosen(app, 'system')
  // The reload breaks off the stalled download, and no part of the file may remain.
  await app.reload()
  expect(await fontFiles(app)).toEqual([])
})

test('a font of the device goes by its name, whatever is typed', async ({ app }) => {
  await openFonts(app)
  const hint = app.getByText(/serif、monospace/)
  const before = await widthOf(hint)
  // A browser fetches files for signed-in users only.
  await row(app, 'Yozai').click()
  await toast(app, '请先登录')

  const name = app.getByTestId('font-name')
  // Put into a style sheet as it is, this text would end the string and the rule and hide the
  // page. It has to be treated as a mere name, which no font bears.
  await name.fill('"; } * { display: none } Font')
  await name.press('Enter')
  await expect(app.getByText('本机没有这个字体')).toBeVisible()
  await expectChosen(app, 'system')

  // The spaces and the invisible direction mark around the name must be removed, or the font would
  // not be found.
  await name.fill(' monospace\u200e ')
  await app.getByTestId('font-apply').click()
  await expectChosen(app, 'typed')
  await expect(name).toHaveValue('')
  expect(await widthOf(hint)).not.toBe(before)

  await app.getByTestId('font-typed-delete').click()
  await app.getByRole('button', { name: '删除字体' }).last().click()
  await expect(row(app, 'typed')).toHaveCount(0)
  await expectChosen(app, 'system')
  // With the typed font deleted while it was chosen, the app must fall back to the system's font,
  // down to the same width.
  expect(await widthOf(hint)).toBe(before)

  // Of Android's families, browsers know a few.
  await app.getByTestId('font-setting').getByTestId('header-back').click()
  await app.getByTestId('language').click()
  await app.getByTestId('action-sheet-option-2').click()
  await app.getByTestId('system-setting-save').click()
  await app.getByTestId('font-family').click()
  await row(app, 'serif').click()
  await expectChosen(app, 'serif')
  await expect(row(app, 'casual')).toHaveCount(0)
})
