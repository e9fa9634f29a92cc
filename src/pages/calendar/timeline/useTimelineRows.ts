import { useEffect, useMemo, useRef, useState } from 'react'
import { useLanguage, useText } from '@/i18n/i18n'
import type { ItemType } from '@/types/item'
import type { SimpleFeed } from '@/types/record'
import { createPauses } from '@/utils/timing'
import { useDatabase } from '@/views/database-context'
import { createPersonalTimelineBuilder } from './personal-timeline'
import { followRecord, type TimelineItem, type TimelineRecord } from './timeline-record'
import { createDateTexts, type Periods, type TimelineRow, withPeriods } from './timeline-rows'

/** Rows that are handed to the list at once. */
const PAGE = 100

/** The works and notes of the user; undefined until they are read. */
function useRecord(uid: string, inSight: boolean): TimelineRecord | undefined {
  const database = useDatabase()
  const [record, setRecord] = useState<TimelineRecord>()
  const following = useRef<ReturnType<typeof followRecord>>(undefined)
  useEffect(() => {
    const follower = followRecord(database, uid, setRecord)
    following.current = follower
    return () => {
      follower.stop()
      setRecord(undefined)
    }
  }, [database, uid])
  // biome-ignore lint/correctness/useExhaustiveDependencies: another follower must be told as well
  useEffect(() => following.current?.setInSight(inSight), [database, uid, inSight])
  return record
}

interface Shown {
  rows: readonly TimelineRow[]
  types?: readonly ItemType[]
  /** Gives the rows after them. */
  rest: Iterator<TimelineRow, void>
}

/** Many rows take a while; the screen answers meanwhile. */
async function take(rest: Shown['rest'], count: number): Promise<TimelineRow[]> {
  const pause = createPauses()
  const rows: TimelineRow[] = []
  while (rows.length < count) {
    const { value } = rest.next()
    if (!value) break
    rows.push(value)
    await pause()
  }
  return rows
}

interface Choice extends Periods {
  uid: string
  /** Absent for all. */
  types?: readonly ItemType[]
  /** Nothing is read while the timeline is not seen. */
  inSight: boolean
}

/**
 * The newest rows of the timeline, live; undefined until they are read. `showMore` adds older ones.
 * `rowTypes` are the item types among them, which follow a choice when its rows are there.
 */
export function useTimelineRows({ uid, types, mode, firstDay, inSight }: Choice) {
  const t = useText()
  const locale = useLanguage().replace('_', '-')
  const record = useRecord(uid, inSight)
  const [builder] = useState(() => createPersonalTimelineBuilder<TimelineItem, SimpleFeed>())
  const texts = useMemo(() => createDateTexts(locale), [locale])
  const [shown, setShown] = useState<Shown>()
  const count = useRef(PAGE)

  useEffect(() => {
    if (!record) {
      builder.clear()
      count.current = PAGE
      setShown(undefined)
      return
    }
    const works = types ? record.works.filter(({ type }) => types.includes(type)) : record.works
    const grouped = builder.rows(works, record.notes, uid, t, locale)
    const rest = withPeriods(grouped, { mode, firstDay }, texts)
    let live = true
    take(rest, count.current).then((rows) => {
      if (live) setShown({ rows, types, rest })
    })
    return () => {
      live = false
    }
  }, [builder, record, uid, types, mode, firstDay, texts, t, locale])

  const adding = useRef(false)
  const showMore = async () => {
    if (!shown || adding.current) return
    adding.current = true
    const more = await take(shown.rest, PAGE)
    adding.current = false
    if (more.length === 0) return
    count.current += PAGE
    // Others may have taken their place meanwhile.
    setShown((now) => (now === shown ? { ...shown, rows: [...shown.rows, ...more] } : now))
  }
  return { rows: shown?.rows, rowTypes: shown?.types, showMore }
}
