import { COMMON } from '@/constants/common'
import { type ChangedIds, type Changes, mergeChanges } from '@/db/changes'
import type { Database } from '@/db/database'
import type { Feeds } from '@/db/models/feeds'
import { SIMPLE_COLUMNS, type SimpleRow, simpleItem } from '@/db/models/user-items'
import type { SimpleFeed, SimpleUserItem } from '@/types/record'
import { createPauses, debounce } from '@/utils/timing'
import { newestProgress } from './newest-first'

/** A work as the timeline shows it. */
export type TimelineItem = SimpleUserItem & { newest: number }

export interface TimelineRecord {
  works: readonly TimelineItem[]
  notes: readonly SimpleFeed[]
}

/** Saving a work or a sync writes several times in a row. */
const BURST_MS = 50

const ALL: Changes = new Map([
  ['user_items', 'all'],
  ['feeds', 'all'],
])
const NONE: ChangedIds = new Set()

/** Rows that did not change keep their models, and with them their plain forms. */
function plainForms<M extends object, P>(plain: (model: M) => P) {
  const made = new WeakMap<M, P>()
  return async (models: readonly M[]): Promise<P[]> => {
    const pause = createPauses()
    const forms: P[] = []
    for (const model of models) {
      const form = made.get(model) ?? plain(model)
      made.set(model, form)
      forms.push(form)
      await pause()
    }
    return forms
  }
}

const worksOf = plainForms((row: SimpleRow): TimelineItem => {
  const work = simpleItem(row)
  return { ...work, newest: newestProgress(work) }
})
const notesOf = plainForms((model: Feeds) => model.toPureSimpleData())

/**
 * Reports the user's works and notes, and again when some have changed. Out of sight nothing is
 * read; what changed meanwhile is read on the return.
 */
export function followRecord(
  database: Database,
  uid: string,
  report: (record: TimelineRecord) => void,
) {
  const readWorks = database
    .get('user_items')
    .queryColumns(SIMPLE_COLUMNS, (query) =>
      query.where('owner', '=', uid).where('status', '=', COMMON.NORMAL),
    )
    .reader()
  const readNotes = database
    .get('feeds')
    .query((query) => query.where('owner', '=', uid))
    .reader()
  let due: Changes = new Map(ALL)
  let inSight = false
  let reading = false
  let live = true

  const read = async (): Promise<void> => {
    if (reading || !live || !inSight || due.size === 0) return
    const changes = due
    due = new Map()
    reading = true
    try {
      const [works, notes] = await Promise.all([
        readWorks(changes.get('user_items') ?? NONE).then(worksOf),
        readNotes(changes.get('feeds') ?? NONE).then(notesOf),
      ])
      if (live) report({ works, notes })
    } catch (error) {
      // The next change or return tries again.
      mergeChanges(due, ALL)
      if (live && !database.closed) console.warn('[timeline]:', error)
      return
    } finally {
      reading = false
    }
    await read()
  }
  const readSoon = debounce(read, BURST_MS)

  const stop = database.onChange(['user_items', 'feeds'], (changes) => {
    mergeChanges(due, changes)
    readSoon()
  })
  return {
    setInSight(value: boolean): void {
      inSight = value
      read()
    },
    stop(): void {
      live = false
      stop()
    },
  }
}
