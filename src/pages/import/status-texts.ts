/*
 * Turns the state of an import run into the one line of text that its page shows. The three status
 * functions follow the same order: a running sync comes first, then the stage, and a failed stage
 * is explained from its error. The failure functions answer text keys instead of words, so that
 * other callers can translate them where they need them. Nothing is stored here; each text follows
 * from the arguments alone.
 */
import type { TextKey, useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import type { DoubanSyncState } from '@/importers/douban/state'
import { LetterboxdImportError, LetterboxdRequestError } from '@/importers/letterboxd/errors'
import type { LetterboxdSyncState } from '@/importers/letterboxd/state'
import type { WereadSyncState } from '@/importers/weread/state'
import { type DoubanCategory, DoubanRequestError } from '@/search/sites/douban-mobile'

type Translate = ReturnType<typeof useText>

/**
 * A `Record` over the whole union: a category added to `DoubanCategory` does not compile until it
 * has a label here.
 */
const DOUBAN_CATEGORY_LABEL: Record<DoubanCategory, TextKey> = {
  book: 'tab_book',
  movie: 'tab_movie',
  music: 'tab_music',
  drama: 'tab_show',
  game: 'tab_game',
}

/** As wide as the total, so that the line does not jump with the digits. */
const progress = (current: number, total: number) => ({
  current: String(current).padStart(String(total).length, '\u2007'),
  total,
})

/** Only Douban's own answer tells that there is no such user. */
export function doubanUserFailure(error: unknown): TextKey {
  // An error of another class, or one that carries no status, counts as 0 and so falls outside the
  // range below.
  const status = error instanceof DoubanRequestError ? (error.status ?? 0) : 0
  // A 403 or 429 refuses the request and says nothing about the user, so both are left out of the
  // 4xx range. A 404 passes, while 403, 429, 502 and 0 all end in the general failure.
  const isAnswer = status >= 400 && status < 500 && status !== 403 && status !== 429
  return isAnswer ? 'douban_user_not_found' : 'douban_sync_fail'
}

/** `busy`: an account is being checked before a run. */
export function getDoubanStatusText(
  t: Translate,
  { stage, category, current, total, error, isSyncing }: DoubanSyncState,
  busy = false,
): string {
  // Tested before the stage, so a sync that is under way hides even a failed import.
  if (isSyncing) return t('person_sync_doing')
  if (busy || stage === 'checking') return t('douban_sync_stage_checking')
  if (stage === 'fetching') {
    // `current` is raised by one, so the line names the item being worked on: with 4 of 120 it
    // shows 5, padded by two figure spaces to the width of 120.
    return t('douban_sync_stage_fetching', {
      category: category ? t(DOUBAN_CATEGORY_LABEL[category]) : '',
      ...progress(current + 1, total),
    })
  }
  if (stage === 'saving') return t('douban_sync_stage_saving')
  // A reason that `knownReason` recognises wins over the general failure.
  return stage === 'failed' ? t(knownReason(error) ?? 'douban_sync_fail') : ''
}

export function getWereadStatusText(
  t: Translate,
  { stage, current, total, error, isSyncing }: WereadSyncState,
  busy = false,
): string {
  if (isSyncing) return t('person_sync_doing')
  // The check before a run reads the same as the stage `validating`, so the line does not change
  // when the run takes over.
  if (busy) return t('weread_sync_stage_validating')
  switch (stage) {
    case 'validating':
      return t('weread_sync_stage_validating')
    case 'shelf':
      return t('weread_sync_stage_shelf')
    case 'notebooks':
      return t('weread_sync_stage_notebooks')
    case 'books':
      // Shown as it stands, without the one that the Douban line adds.
      return t('weread_sync_stage_books', progress(current, total))
    case 'rankings':
      return t('weread_sync_stage_rankings')
    case 'resetting':
      return t('weread_sync_stage_resetting', progress(current, total))
    case 'failed':
      return t(knownReason(error) ?? 'weread_sync_fail')
    default:
      return ''
  }
}

/** What went wrong, for the line on the page and for the message alike. */
export function letterboxdFailure(error: unknown, mode: LetterboxdSyncState['mode']): TextKey {
  // Asked first, so a recognised reason is told whatever the class of the error or the mode.
  const reason = knownReason(error)
  if (reason) return reason
  if (error instanceof LetterboxdRequestError) {
    return error.code === 'NOT_FOUND' ? 'letterboxd_user_not_found' : 'letterboxd_sync_fail'
  }
  if (error instanceof LetterboxdImportError) return 'letterboxd_import_invalid_zip'
  // The mode matters only for errors that none of the tests above has claimed.
  return mode === 'import' ? 'letterboxd_import_fail' : 'letterboxd_sync_fail'
}

/**
 * Takes no `busy`, unlike the other two; a failed stage needs the mode as well as the error to
 * choose its text.
 */
export function getLetterboxdStatusText(
  t: Translate,
  { stage, current, total, error, mode, isSyncing }: LetterboxdSyncState,
): string {
  if (isSyncing) return t('person_sync_doing')
  switch (stage) {
    case 'fetching':
      return t('letterboxd_stage_fetching')
    case 'parsing':
      return t('letterboxd_stage_parsing')
    case 'matching':
      return t('letterboxd_stage_matching', progress(current, total))
    case 'writing':
      return t('letterboxd_stage_writing', progress(current, total))
    case 'failed':
      return t(letterboxdFailure(error, mode))
    default:
      return ''
  }
}
