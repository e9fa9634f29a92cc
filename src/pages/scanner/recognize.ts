import { t } from '@/i18n/i18n'
import { askToSignIn } from '@/kit/ask-to-sign-in'
import { OUTSIDE_NEEDS_SIGN_IN } from '@/platform/http'
import { FIRST_HIT, normalizeIsbnCode, searchDouBanItem } from '@/search/sites/douban'
import { getWxReadItem, getWxReadReviewInfo, wxReadPageOf } from '@/search/sites/weread'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { SearchHit } from '@/types/search'
import { ItemDetail, WxReadFeed } from '@/utils/overlays'
import { sleep } from '@/utils/timing'
import { showLoading, showMsg } from '@/utils/toast'
import { familyOf } from './code-order'

const PATIENCE_MS = 20_000

/** Opens what was found; false when there is nothing to open it in. `close` is told when it has closed. */
type Opening = (close: () => void) => boolean

const preview =
  (hit: SearchHit, itemRef: string): Opening =>
  (close) =>
    ItemDetail.show({
      item: { ...hit, did: String(hit.id) },
      itemRef,
      save: () => ItemDetail.hide(),
      close,
    })

/** Visitors get no answer from outside sites in a browser. */
const isGuest = (): boolean => OUTSIDE_NEEDS_SIGN_IN && store.get(userInfoAtom).uid === ''

const signIn: Opening = () => {
  askToSignIn()
  return false
}

async function findByLink(link: string): Promise<Opening | string> {
  const page = wxReadPageOf(link)
  if (!page) return t('scan_unsupported_code')
  if (isGuest()) return signIn
  if (page === 'review') {
    const review = await getWxReadReviewInfo(link)
    return review ? (close) => WxReadFeed.show({ ...review, close }) : t('scan_no_match')
  }
  const hit = await getWxReadItem(link)
  return hit?.id ? preview(hit, 'wx') : t('scan_no_match')
}

async function findByIsbn(code: string): Promise<Opening | string> {
  const isbn = normalizeIsbnCode(code)
  if (!isbn) return t('scan_no_match')
  if (isGuest()) return signIn
  const hit = await searchDouBanItem(isbn, 'book', FIRST_HIT)
  return hit?.id ? preview(hit, 'book') : t('scan_isbn_no_match', { isbn })
}

/** What a code leads to, or why it leads nowhere. */
async function find(code: string, type: string): Promise<Opening | string> {
  const family = familyOf(type)
  if (!family) return t('scan_unsupported_kind', { kind: type })
  return family === 'qr' ? findByLink(code.trim()) : findByIsbn(code)
}

interface Scan {
  code: string
  /** As the device names the kind of code. */
  type: string
  /** Ends when the user has left: then nothing opens and nothing is said any more. */
  visit: AbortSignal
  /** The user goes back while the sites are asked. */
  onBack: () => void
  /** Called once, when the next code may come. */
  callback: () => void
}

/** Finds out what a scanned code is, and opens it. */
export async function recognize({ code, type, visit, onBack, callback }: Scan): Promise<void> {
  let released = false
  const release = () => {
    if (!released) callback()
    released = true
  }
  const left = new Promise<null>((resolve) => {
    if (visit.aborted) resolve(null)
    visit.addEventListener('abort', () => resolve(null))
  })
  await showLoading(true, t('ticket_recognizing'), PATIENCE_MS, onBack)
  const found = await Promise.race([
    find(code, type).catch((error: unknown) => {
      console.warn('[recognize]:', error)
      return t('scan_failed')
    }),
    sleep(PATIENCE_MS).then(() => t('scan_failed')),
    left,
  ])
  if (typeof found === 'string' && !visit.aborted) showMsg(found)
  else await showLoading(false)
  const opened = typeof found === 'function' && !visit.aborted && found(release)
  if (!opened) release()
}
