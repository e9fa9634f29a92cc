/*
 * Tests the path of a scanned code, from naming its kind and choosing among several to the message
 * or silence at the end, and the placing and joining of recognised lines. `recognize` runs for
 * real, while the sites, the toasts and the clock are replaced where a test needs it.
 */
import '../../../outside/settings.js'
import { expect, it, vi } from 'vitest'
import { ScanGate } from '@/kit/camera/scan-gate'
import { serveSites } from '@/search/sites/site-fixture'
import { ItemDetail } from '@/utils/overlays'
import { setToastHost, type ToastHost } from '@/utils/toast'
import { familyOf, inOrder } from './code-order'
import { recognize } from './recognize'
import { boxesOf, fitted, textOfPicked } from './word-boxes'

// No test runs the screens to which it leads.
vi.mock('@/kit/ask-to-sign-in', () => ({ askToSignIn: vi.fn() }))

it.each([
  ['ean13', 'ean'],
  ['EAN-13', 'ean'],
  ['UPCA', 'upc'],
  ['QRCode', 'qr'],
  ['code128', null],
])('knows the kind %s', (format, family) => {
  expect(familyOf(format)).toBe(family)
})

it('takes the code of a book before an advertisement, and never the other one after it', () => {
  // One code for each rank, 3, 1, 0 and 2 in this order. The last is a bar code too, but starts
  // with neither 978 nor 979 and so is no ISBN.
  const [ad, link, isbn, other] = [
    { text: 'https://shop.example', format: 'qr' },
    { text: 'https://weread.qq.com/web/appreader/1', format: 'qr' },
    { text: '9787536692930', format: 'ean13' },
    { text: '6901234567892', format: 'ean13' },
  ]
  expect(inOrder([ad, other, link, isbn])).toEqual([isbn, link, other, ad])

  // The times are handed in as milliseconds, so the test needs no clock. The third argument names
  // the other codes in view.
  const gate = new ScanGate()
  expect(gate.enter(isbn.text, 0, [ad.text])).toBe(isbn.text)
  gate.leave()
  // A frame without the bar code shows the advertisement alone.
  expect(gate.enter(ad.text, 1000)).toBe(null)
  // Back from another screen, where no camera looked.
  gate.wake(60_000)
  // One second after waking the code is still held back, though it was accepted before; at 63 500
  // it passes.
  expect(gate.enter(isbn.text, 61_000, [ad.text])).toBe(null)
  expect(gate.enter(isbn.text, 63_500)).toBe(isbn.text)
  gate.leave()
  // A picture of another one does not make those in view new.
  gate.forget(link.text)
  expect(gate.enter(link.text, 63_600)).toBe(link.text)
  gate.leave()
  // Only 200 milliseconds after it was last accepted, the ISBN is still refused, although another
  // code came between.
  expect(gate.enter(isbn.text, 63_700)).toBe(null)
})

/**
 * Collects the messages in place of real toasts. `showLoading` resolves at once, so `recognize`
 * goes straight on to its search.
 */
function listen() {
  const said: string[] = []
  const host: ToastHost = {
    showMsg: (text) => said.push(text),
    showLoading: async () => {},
    updateLoading: () => {},
  }
  setToastHost(host)
  return said
}

// Each case stops at another point: a clean ISBN that no site knows, a code with nothing left
// after normalizing, a link to no known page, and a kind that has no family.
it.each([
  [' 978-7-5366-9293-0 ', 'ean13', '抱歉，暂无匹配数据（ISBN: 9787536692930）'],
  [' - - ', 'ean13', '抱歉，暂无匹配数据'],
  ['hello', 'qr', '大模型识别能力接入中...'],
  ['123', 'code128', '抱歉，不支持该码类型:code128'],
])('says why "%s" (%s) opens nothing, and is ready for the next code', async (code, type, text) => {
  serveSites(() => '')
  const said = listen()
  const callback = vi.fn()
  const visit = new AbortController().signal
  await recognize({ code, type, visit, onBack: () => {}, callback })
  expect(said).toEqual([text])
  // Nothing was opened, so `recognize` itself must release the scanner, and just once.
  expect(callback).toHaveBeenCalledOnce()
})

// The user has left before the start, leaves while the sites are asked, or waits until the
// patience has run out.
it.each(['gone', 'left', 'late'])(
  'drops an answer for which nobody waits any more: %s',
  async (why) => {
    // Set before `recognize` starts, so that its waiting runs on the clock the test moves.
    vi.useFakeTimers()
    const said = listen()
    const show = vi.spyOn(ItemDetail, 'show')
    // A request that never settles leaves only the abort or the time limit to end the race.
    vi.stubGlobal('fetch', () => new Promise(() => {}))
    const callback = vi.fn()
    const visit = new AbortController()
    if (why === 'gone') visit.abort()
    const book = { code: '9787536692930', type: 'ean13' }
    const scan = recognize({ ...book, visit: visit.signal, onBack: () => {}, callback })
    await vi.advanceTimersByTimeAsync(1000)
    // A visit that was over from the start is released at once; the other two are still waiting
    // after a second.
    expect(callback).toHaveBeenCalledTimes(why === 'gone' ? 1 : 0)
    if (why === 'left') visit.abort()
    // With the first second this makes 21 000 ms, past the limit of 20 000.
    if (why === 'late') await vi.advanceTimersByTimeAsync(20_000)
    await scan
    // Only the user who is still there is told of the failure.
    expect(said).toEqual(why === 'late' ? ['抱歉，无法识别'] : [])
    expect(callback).toHaveBeenCalledOnce()
    expect(show).not.toHaveBeenCalled()
    vi.useRealTimers()
    vi.unstubAllGlobals()
  },
)

it('lays the lines over their picture, upright or on its side', () => {
  const picture = { width: 1000, height: 500 }
  const drawn = fitted(picture, { width: 400, height: 800 })
  // The width decides, at 400 / 1000 = 0.4: the height becomes 200, and half of the remaining 600
  // lies above.
  expect(drawn).toEqual({ left: 0, top: 300, width: 400, height: 200 })
  const block = (left: number, top: number, width: number, height: number) => ({
    words: '',
    location: { left, top, width, height },
  })
  expect(boxesOf([block(100, 50, 500, 40)], picture, drawn)).toEqual([
    { left: 40, top: 320, width: 200, height: 16 },
  ])
  const tall = { width: 500, height: 1000 }
  const upright = fitted(tall, { width: 400, height: 800 })
  // At a scale of 0.8 the line would be 560 wide in a picture of 400, so the page counts as
  // turned. Its width becomes the height, and its top is 800 - (100 + 700) * 0.8 = 160.
  expect(boxesOf([block(100, 50, 700, 50)], tall, upright)).toEqual([
    { left: 40, top: 160, width: 40, height: 560 },
  ])
})

it('joins picked lines in reading order', () => {
  const blocks = ['to be ', 'or not ', 'to be'].map((words) => ({
    words,
    location: { left: 0, top: 0, width: 1, height: 1 },
  }))
  // The set lists 2 before 0, yet the text follows the blocks; the blank between the words comes
  // from the first block itself.
  expect(textOfPicked(blocks, new Set([2, 0]))).toBe('to be to be')
  expect(textOfPicked(blocks, new Set())).toBe('')
})
