import { useEffect, useEffectEvent, useState } from 'react'
import { mergeEntries } from '@/db/sync/merge-entries'
import { useDatabase } from '../database-context'

export interface Managed<T> {
  /** Undefined until they are read. */
  rows: readonly T[] | undefined
  /** As they are stored. */
  stored: readonly T[]
  /** What is shown and not stored yet. */
  added: readonly T[]
  /** What is stored and shown no more. */
  removed: readonly T[]
  managing: boolean
  selected: ReadonlySet<string>
  /** Shows rows that are not stored yet, and offers to save them. */
  arrange(rows: readonly T[]): void
  /** Shows these before the others, unless they are there. */
  add(rows: readonly T[]): void
  start(): void
  /** Returns to what is stored. */
  cancel(): void
  /** What is shown has been stored. */
  finish(): void
  /** A removal that has been stored already. */
  drop(id: string): void
  select(ids: readonly string[]): void
  toggle(id: string): void
  removeSelected(): void
  moveSelectedUp(): void
}

const NONE: ReadonlySet<string> = new Set()

function without<T extends { id: string }>(rows: readonly T[], others: readonly T[]): T[] {
  const ids = new Set(others.map(({ id }) => id))
  return rows.filter(({ id }) => !ids.has(id))
}

/** Rows that a person arranges and removes, to save all that or nothing; `show` brings what is stored. */
function useArrangement<T extends { id: string }>(): Managed<T> & {
  show(stored: readonly T[]): void
  /** The same for changes from elsewhere: what is arranged and not saved yet stays. */
  renew(stored: readonly T[]): void
} {
  const database = useDatabase()
  const [rows, setRows] = useState<readonly T[]>()
  const [stored, setStored] = useState<readonly T[]>([])
  const [managing, setManaging] = useState(false)
  const [selected, setSelected] = useState(NONE)

  const show = (next: readonly T[]) => {
    setRows(next)
    setStored(next)
    setSelected(NONE)
  }
  const shown = rows ?? []
  const isSelected = ({ id }: T) => selected.has(id)
  return {
    show,
    renew(next) {
      if (!managing) return show(next)
      // A sync may have given a row another id.
      const [before, arranged] = [stored, shown].map((list) => database.presentRefs(list))
      const chosen = new Set([...selected].map((id) => database.presentId(id)))
      setRows(mergeEntries(({ id }) => id, before, arranged, next))
      setStored(next)
      setSelected(new Set(next.flatMap(({ id }) => (chosen.has(id) ? [id] : []))))
    },
    rows,
    stored,
    added: without(shown, stored),
    removed: without(stored, shown),
    managing,
    selected,
    arrange(next) {
      setRows(next)
      setManaging(true)
    },
    add(picked) {
      setRows([...without(picked, shown), ...shown])
      setManaging(true)
    },
    start: () => setManaging(true),
    cancel() {
      show(stored)
      setManaging(false)
    },
    finish() {
      show(shown)
      setManaging(false)
    },
    drop(id) {
      const others = (list: readonly T[]) => list.filter((row) => row.id !== id)
      setRows((list) => list && others(list))
      setStored(others)
      setSelected((ids) => new Set([...ids].filter((other) => other !== id)))
    },
    select: (ids) => setSelected(new Set(ids)),
    toggle(id) {
      const next = new Set(selected)
      if (!next.delete(id)) next.add(id)
      setSelected(next)
    },
    removeSelected() {
      setRows(shown.filter((row) => !isSelected(row)))
      setSelected(NONE)
    },
    moveSelectedUp() {
      setRows([...shown.filter(isSelected), ...shown.filter((row) => !isSelected(row))])
      setSelected(NONE)
    },
  }
}

/** Rows that are read once. */
export function useManaged<T extends { id: string }>(
  read: () => Promise<readonly T[]>,
): Managed<T> {
  const { show, renew: _, ...managed } = useArrangement<T>()
  const [failure, setFailure] = useState<unknown>(null)
  const begin = useEffectEvent(async () => show(await read()))
  useEffect(() => {
    begin().catch(setFailure)
  }, [])
  // The nearest error screen tells the user.
  if (failure) throw failure
  return managed
}

/** Live rows, which may change while they are arranged. */
export function useManagedRows<T extends { id: string }>(
  rows: readonly T[] | undefined,
): Managed<T> {
  const { show: _, renew, ...managed } = useArrangement<T>()
  const take = useEffectEvent(renew)
  useEffect(() => {
    if (rows) take(rows)
  }, [rows])
  return managed
}
