/*
 * Checks what saving a look does to the picture files: which stay, which go, and what happens when
 * a step fails. The tests use the file and storage modules and compare the documents folder with
 * the names in the looks. Order matters throughout, as clearing and saving wait for each other.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { files } from '@/platform/files'
import { kvStore } from '@/platform/kv-store'
import { type WidgetConfig, widgetConfigAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { widgetPictureName } from '@/views/statistics/widget-picture'
import { lookOf, sectionsOf } from './look-sections'
import { clearPictures, saveLook } from './save-look'

const PHOTO = `${files.cache}photo.jpg`
/**
 * A complete look with the usual choice for each part, and so without a picture.
 */
const PLAIN = lookOf(sectionsOf({}))

const pictures = async () => (await files.list(files.documents)).map(({ name }) => name).sort()
const pictureOf = (look: WidgetConfig | null) => widgetPictureName(look?.bg)

// The photo is written anew for each test. The text file is no widget picture and has to outlast
// any clearing.
beforeEach(async () => {
  await files.remove(files.documents)
  await files.write(PHOTO, 'a photo')
  await files.write(`${files.documents}notes.txt`, 'of somebody else')
  await store.set(widgetConfigAtom, {})
})

test('a new picture takes the place of the old one, which an older version may have named', async () => {
  await files.write(`${files.documents}IMG_1.jpg`, 'an older photo')
  // The folder in this path does not exist; the file is found by its name alone.
  const data = '/moved/since/IMG_1.jpg'
  await store.set(widgetConfigAtom, { ...PLAIN, bg: { selected: 'image', data } })
  const first = pictureOf(await saveLook(PLAIN, PHOTO))
  const second = pictureOf(await saveLook(PLAIN, PHOTO))
  // `saveLook` starts clearing without waiting for it. This call takes its turn behind that, so
  // once it is done the folder can be compared.
  await clearPictures('')
  expect(second).not.toBe(first)
  expect(await pictures()).toEqual(['notes.txt', second])
  expect(pictureOf(await widgetConfigAtom.stored())).toBe(second)
})

test('a picture can be chosen again until the settings are left', async () => {
  const look = await saveLook(PLAIN, PHOTO)
  await saveLook(PLAIN)
  expect(await pictures()).toContain(pictureOf(look))
  // The user saves and leaves at once: what is on its way stays.
  const saving = saveLook(PLAIN, PHOTO)
  // Called while the save is still under way, so it has to wait its turn. By then the new look
  // names its picture, and just the former one goes.
  await clearPictures(pictureOf(look))
  expect(await pictures()).toEqual(['notes.txt', pictureOf(await saving)])
})

test('what cannot be saved costs no picture', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const old = pictureOf(await saveLook(PLAIN, PHOTO))
  // Keeping the picture fails before the look is set, so the old look still stands.
  await expect(saveLook(PLAIN, `${files.cache}gone.jpg`)).rejects.toThrow('gone.jpg')
  expect(pictureOf(store.get(widgetConfigAtom))).toBe(old)

  // Here the picture is already kept when storing fails. The atom then names the new file and the
  // storage the old one.
  vi.spyOn(kvStore, 'set').mockRejectedValue(new Error('the device is full'))
  await expect(saveLook(PLAIN, PHOTO)).rejects.toThrow('the device is full')
  // `old` is passed as the one to remove, yet it must stay, since the stored look still refers to
  // it.
  await clearPictures(old)
  // The app shows the new one, and has the old one again after a restart.
  expect(await pictures()).toEqual(
    expect.arrayContaining([old, pictureOf(store.get(widgetConfigAtom))]),
  )
})
