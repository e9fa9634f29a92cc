/*
 * Prepares the words of a record for a card: label names without blanks or repeats, rounds
 * numbered from the oldest, dated progress entries, and a slot for each single text.
 * getUserItemShareLayout is the way in, and the two normalizers clean its lists. The template
 * decides only how many labels are kept.
 */
import type { TimeInfoRound } from '@/types/record'
import { formatDateKey, toMillis } from '@/utils/days'
import { textOf } from '@/utils/text'
import { type Slot, slotOf } from '../slot'
import type { UserItemProgressRecord, UserItemShareElements } from './elements'
import { getUserItemShareTemplate } from './templates'

type SlotName = 'cover' | 'title' | 'creator' | 'meta' | 'rating' | 'nickname' | 'date'

interface UserItemShareRound {
  /** Counted from the oldest. */
  round: number
  stime: string
  /** None while the round is open. */
  etime: string | null
}

export interface UserItemShareLayout {
  labels: string[]
  /** Oldest first; empty when there was only one round. */
  timeline: UserItemShareRound[]
  progressRecords: UserItemProgressRecord[]
  slots: Record<SlotName, Slot>
}

/** On the cards that have only a row for them. */
const FEW_LABELS = 3

function normalizeUserItemTimeline(rounds: readonly TimeInfoRound[] = []): UserItemShareRound[] {
  // Counted before undated rounds are dropped, so two rounds of which one has no start still give
  // a history of one entry. The filter below makes a new array, which is why reverse does not turn
  // the record's own list around.
  if (rounds.length < 2) return []
  return rounds
    .filter(({ stime }) => toMillis(stime) !== 0)
    .reverse()
    .map(({ stime, etime }, index) => ({
      round: index + 1,
      stime: stime ?? '',
      etime: (toMillis(etime) && etime) || null,
    }))
}

const normalizeUserItemProgressRecords = (
  records: readonly UserItemProgressRecord[] = [],
): UserItemProgressRecord[] =>
  records.flatMap(({ time, text }) => {
    const ms = toMillis(time)
    // An entry whose time comes out as 0, or whose text is blank, adds nothing to the list.
    return ms && text.trim() ? [{ time: formatDateKey(ms), text: text.trim() }] : []
  })

export function getUserItemShareLayout(
  templateId: string,
  elements: Partial<UserItemShareElements> = {},
): UserItemShareLayout {
  const { labels = [], timeline, progressRecords } = elements
  // Trimming comes before the Set, so ' a ' and 'a' count as one. Blanks and repeats are gone
  // before the cut to three: ' a ', 'a', '', 'b', 'c', 'd' becomes a, b, c, d and then a, b, c.
  const names = [...new Set(labels.map((name) => textOf(name).trim()))].filter(Boolean)
  const all = getUserItemShareTemplate(templateId).id === 'index'
  return {
    labels: all ? names : names.slice(0, FEW_LABELS),
    timeline: normalizeUserItemTimeline(timeline),
    progressRecords: normalizeUserItemProgressRecords(progressRecords),
    slots: {
      cover: slotOf(elements.cover),
      title: slotOf(elements.title),
      creator: slotOf(elements.creator),
      meta: slotOf(elements.meta),
      rating: slotOf(elements.rating),
      nickname: slotOf(elements.nickname),
      date: slotOf(elements.dateText),
    },
  }
}
