/*
 * Checks the catalogue's lookups, the test for font data, the download and removal of files, and
 * how a font is made usable after a start. The platform's font module is replaced by one object
 * whose fields tests fill and set back to null, since later tests count on finding them empty.
 * Downloads run through the file store with a faked fetch, on fonts made up of just the parts that
 * isFontData looks at.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { files } from '@/platform/files'
import type { FontActivator, FontRegistrar } from '@/platform/fonts'
import { type DownloadableFont, getDownloadableFont, getFontDisplayName } from './catalog'
import { isFontData } from './font-data'
import { downloadFont, isFontFileReady, isFontReady, registerFont, removeFont } from './font-files'
import { activateFont, isFontAvailable, restoreFont } from './font-use'

/**
 * vi.mock is lifted above the imports, so the object that it hands out has to be lifted as well.
 */
const device = vi.hoisted(() => ({
  usesFontFiles: true,
  fontActivator: null as FontActivator | null,
  fontRegistrar: null as FontRegistrar | null,
}))
vi.mock('@/platform/fonts', () => device)

const MEGABYTE = 1_048_576
const SITE = 'https://fonts.example'
const FOLDER = `${files.documents}fonts/`

/** The smallest thing that passes for a font, in a file of a given size. */
function fontOf(size: number, tables = ['cmap', 'glyf', 'head', 'hhea', 'hmtx', 'maxp']) {
  const bytes = new Uint8Array(size)
  const view = new DataView(bytes.buffer)
  // The bytes 0, 1, 0, 0: the first of the kinds that isFontData accepts.
  view.setUint32(0, 0x00010000)
  view.setUint16(4, tables.length)
  tables.forEach((name, index) => {
    // Behind a header of 12 bytes, each table has a record of 16: its name at 0, its start at 8
    // and its length at 12. The four bytes at 4 stay zero, as isFontData does not read them.
    const record = 12 + 16 * index
    bytes.set(new TextEncoder().encode(name), record)
    // All tables share the last 100 bytes, as overlaps are not looked for. In a file of 1000 they
    // run from 900 exactly to the end, so one byte less breaks them.
    view.setUint32(record + 8, size - 100)
    view.setUint32(record + 12, 100)
  })
  return bytes
}

/**
 * Overwrites four bytes of a fresh whole font, so that each case differs from it in one place.
 */
const change = (at: number, value: number) => {
  const bytes = fontOf(1000)
  new DataView(bytes.buffer).setUint32(at, value)
  return bytes
}

// 12 + 8 and 12 + 12 are the start and the length in the first record. A start of 901 passes the
// end by one byte, and 20 lies inside the list, which ends at 12 + 6 * 16 = 108. 0xffff0000 makes
// the count 65535, whose list would end at 1048572. The stopped download is a view on a longer
// buffer, so its own length has to count.
it.each([
  ['a whole font', fontOf(1000), true],
  ['PostScript outlines', change(0, 0x4f54544f), true],
  ['another kind of file', change(0, 0x504b0304), false],
  ['a table behind the end', change(12 + 8, 901), false],
  ['a table over the list of tables', change(12 + 8, 20), false],
  ['an endless table', change(12 + 12, 0xffffffff), false],
  ['a list longer than the file', change(4, 0xffff0000), false],
  ['no outlines', fontOf(1000, ['cmap', 'head', 'hhea', 'hmtx', 'maxp']), false],
  ['a stopped download', fontOf(1000).subarray(0, 999), false],
  ['nothing', new Uint8Array(0), false],
])('knows a font: %s', (_name, bytes, expected) => {
  expect(isFontData(bytes)).toBe(expected)
})

it('names each family as its first row does', () => {
  const names = ['Yozai', 'Songti TC', 'Georgia', 'serif', 'My Font'].map(getFontDisplayName)
  expect(names).toEqual(['手写体', '宋體', 'Georgia', 'serif', 'My Font'])
  // A family of the system, although its row has a size.
  expect(getDownloadableFont('Songti SC')).toBeUndefined()
  expect(getDownloadableFont('Iansui')?.name).toBe('楷書')
  expect(getDownloadableFont('Yozai')?.name).toBe('手写体')
})

describe('files', () => {
  const yozai: DownloadableFont = { family: 'Yozai', files: { regular: 'Yozai-Regular.ttf' } }
  const two = { family: 'Two', files: { regular: 'a.ttf', bold: 'b.ttf' } }
  const fetched = vi.fn<(address: string) => Response>()

  const answer = (body: Uint8Array<ArrayBuffer> | string, status = 200) => {
    // Builds a new Response for each call, because a body can be read only once.
    fetched.mockImplementation(() => {
      const length = String(body.length)
      return new Response(body, { status, headers: { 'content-length': length } })
    })
  }
  // Lists the whole folder, so that a part left under another name would show up, too.
  const leftovers = () => files.list(FOLDER)

  beforeEach(async () => {
    // A file left by the test before would count as ready and not be fetched.
    await files.remove(FOLDER)
    fetched.mockReset()
    vi.stubGlobal('fetch', async (address: string) => fetched(address))
  })

  it('are ready when they are larger than a megabyte', async () => {
    await files.write(`${FOLDER}a.ttf`, new Uint8Array(MEGABYTE))
    await files.write(`${FOLDER}b.ttf`, new Uint8Array(MEGABYTE + 1))
    // Exactly a megabyte is not enough, and the empty name would otherwise ask for the folder
    // itself.
    expect(['a.ttf', 'b.ttf', 'c.ttf', ''].map(isFontFileReady)).toEqual([
      false,
      true,
      false,
      false,
    ])
    expect(isFontReady(two)).toBe(false)
    // every() is true for an empty list, so a font without files has to be turned down separately.
    expect(isFontReady({ family: 'serif' })).toBe(false)
  })

  it('come one after another, each with its share of the progress', async () => {
    answer(fontOf(MEGABYTE * 2))
    const progress: number[] = []
    await downloadFont(two, SITE, (share) => progress.push(share))
    expect(fetched.mock.calls).toEqual([[`${SITE}/a.ttf`], [`${SITE}/b.ttf`]])
    expect(progress).toEqual(progress.toSorted((a, b) => a - b))
    // Of two files the first fills 0 to 0.5, the second 0.5 to 1: (0 + 1) / 2, then (1 + 1) / 2.
    expect(progress).toContain(0.5)
    expect(progress.at(-1)).toBe(1)
    expect(isFontReady(two)).toBe(true)

    // Nothing is missing now. Any progress would be pushed a hundredfold, so a last value of 1
    // shows that none was reported.
    await downloadFont(two, SITE, (share) => progress.push(share * 100))
    expect(fetched).toHaveBeenCalledTimes(2)
    expect(progress.at(-1)).toBe(1)

    await files.remove(`${FOLDER}b.ttf`)
    await downloadFont(two, SITE)
    expect(fetched).toHaveBeenLastCalledWith(`${SITE}/b.ttf`)
    await removeFont(two)
    expect(await leftovers()).toEqual([])
  })

  // Each case meets a different check: the first fails by its status, the second is a whole font
  // below a megabyte, and the third is large enough but all zeros.
  it.each([
    ['is not there', 'gone', 404, 'download_failed:Yozai-Regular.ttf:404'],
    ['is too small', fontOf(500_000), 200, 'download_too_small:Yozai-Regular.ttf'],
    ['is no font', new Uint8Array(MEGABYTE * 2), 200, 'download_no_font:Yozai-Regular.ttf'],
  ])('leave nothing behind when one %s', async (_name, body, status, message) => {
    answer(body, status)
    await expect(downloadFont(yozai, SITE)).rejects.toThrow(message)
    expect(await leftovers()).toEqual([])
  })

  it('are given up when they are huge or break off', async () => {
    // One byte arrives, but the promised 65 megabytes already pass the limit of 64.
    fetched.mockImplementation(
      () => new Response('a', { headers: { 'content-length': String(MEGABYTE * 65) } }),
    )
    await expect(downloadFont(yozai, SITE)).rejects.toThrow('given up')
    fetched.mockImplementation(() => {
      const body = new ReadableStream({
        start(stream) {
          stream.enqueue(fontOf(MEGABYTE * 2))
          // Raised a turn later, because an error at once would discard the queued bytes. These
          // would pass for a font, so it is the break alone that turns them down.
          setTimeout(() => stream.error(new Error('the connection broke')))
        },
      })
      return new Response(body)
    })
    await expect(downloadFont(yozai, SITE)).rejects.toThrow('the connection broke')
    expect(await leftovers()).toEqual([])
  })

  it('are registered at the next start, and never fetched there', async () => {
    const registerFont = vi.fn(async () => {})
    device.fontRegistrar = { registerFont }
    // With no file there yet, restoreFont falls back to activateFont, which does nothing without
    // an activator.
    await restoreFont('Yozai')
    expect(registerFont).not.toHaveBeenCalled()
    await files.write(`${FOLDER}Yozai-Regular.ttf`, fontOf(MEGABYTE * 2))
    await restoreFont('Yozai')
    expect(registerFont).toHaveBeenCalledWith('Yozai', `${FOLDER}Yozai-Regular.ttf`)
    expect(fetched).not.toHaveBeenCalled()
    device.fontRegistrar = null
  })

  it('need a device that takes them', async () => {
    await expect(registerFont(yozai)).rejects.toThrow('font_registrar_unavailable')
  })
})

it('asks the system for its own fonts, where it can be asked', async () => {
  // Without an activator nobody can be asked: the family counts as available, and activating it
  // answers false.
  expect(await isFontAvailable('Georgia')).toBe(true)
  expect(await activateFont('Georgia')).toBe(false)

  const isAvailable = vi.fn(async () => false)
  const activate = vi.fn(async () => 'done')
  device.fontActivator = { isFontAvailable: isAvailable, activate }
  // The mock would say false, so true shows that it was not asked about the empty family.
  expect(await isFontAvailable('')).toBe(true)
  expect(await isFontAvailable('Georgia')).toBe(false)
  isAvailable.mockRejectedValue(new Error('asleep'))
  // A question that fails counts as a no, whereas a failed activation reaches the caller.
  expect(await isFontAvailable('Georgia')).toBe(false)
  expect(await activateFont('')).toBe(false)
  expect(await activateFont('Georgia')).toBe('done')
  activate.mockRejectedValue(new Error('not there'))
  await expect(activateFont('Georgia')).rejects.toThrow('not there')
  device.fontActivator = null
})
