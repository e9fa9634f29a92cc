import { useEffect, useState } from 'react'
import type { UserItems } from '@/db/models/user-items'
import { sectionItem } from '@/db/sections'
import type { UserItemWithInfo } from '@/types/record'
import { passesOf } from '@/utils/rounds'
import { createPauses } from '@/utils/timing'

type Pass = ReturnType<typeof passesOf<UserItemWithInfo>>[number]

const known = new WeakMap<UserItems, readonly Pass[]>()

/** One entry for each round, made once for each state of a record: lists redraw only what is new. */
export function recordPasses(record: UserItems): readonly Pass[] {
  const passes = known.get(record) ?? passesOf(sectionItem(record))
  known.set(record, passes)
  return passes
}

/** Reads the works' columns in pieces, so that a long record does not hold up the screen. */
export async function readAhead(
  records: readonly UserItems[],
  read: (record: UserItems) => unknown = sectionItem,
): Promise<void> {
  const pause = createPauses()
  for (const record of records) {
    read(record)
    const pausing = pause()
    // To wait for nothing thousands of times takes longer than to read.
    if (pausing) await pausing
  }
}

/** The works once all of their rounds are read; undefined until then. */
export function useReadAhead(
  records: readonly UserItems[] | undefined,
): readonly UserItems[] | undefined {
  const [read, setRead] = useState<readonly UserItems[]>()
  useEffect(() => {
    let wanted = true
    const show = () => wanted && setRead(records)
    // A work that cannot be read fails again as it is shown, where the user is told.
    if (records) void readAhead(records, recordPasses).then(show, show)
    else setRead(undefined)
    return () => {
      wanted = false
    }
  }, [records])
  return records && read
}
