import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useMemo, useRef, useState } from 'react'
import { SIMPLE_COLUMNS, type SimpleRow } from '@/db/models/user-items'
import { useText } from '@/i18n/i18n'
import { widgetConfigAtom } from '@/state/statistics'
import { userInfoAtom } from '@/state/user-info'
import { useTheme } from '@/theme/styles'
import { buildYearData, happensIn, type YearData } from '@/views/calendar/year-data'
import { getDotColor } from '@/views/calendar/year-events'
import { useDatabase } from '@/views/database-context'
import { getThemeColorsForSurface } from '@/views/statistics/widget-look'

type Rows = readonly SimpleRow[]

/**
 * The works of the years, live. A year that was asked for once stays at hand until the user or the
 * store changes.
 */
function useYearRows(years: readonly number[]): ReadonlyMap<number, Rows> {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const watches = useRef(new Map<number, () => void>())
  const [answers, setAnswers] = useState<ReadonlyMap<number, Rows>>(new Map())
  const [failure, setFailure] = useState<unknown>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another user or store begins anew
  useEffect(() => {
    const { current } = watches
    return () => {
      for (const stop of current.values()) stop()
      current.clear()
      setAnswers(new Map())
    }
  }, [database, uid])

  const asked = years.join()
  useEffect(() => {
    for (const year of asked.split(',').map(Number)) {
      if (watches.current.has(year)) continue
      const stop = database
        .get('user_items')
        .queryColumns(SIMPLE_COLUMNS, (query) => happensIn(year)(query.where('owner', '=', uid)))
        .observeWithColumns(SHOWN_COLUMNS, {
          next: (rows) => setAnswers((before) => new Map(before).set(year, rows)),
          error: setFailure,
        })
      watches.current.set(year, stop)
    }
  }, [database, uid, asked])

  // The nearest error screen tells the user.
  if (failure) throw failure
  return answers
}

const SHOWN_COLUMNS = [
  'did',
  'type',
  'status',
  'title',
  'image',
  'custom_image',
  'stime',
  'etime',
  'time_info',
] as const

/** The latest value while the screen is seen; a hidden one waits until it is seen again. */
export function useWhileFocused<T>(value: T): T {
  const focused = useIsFocused()
  const [kept, setKept] = useState(value)
  if (focused && kept !== value) setKept(value)
  return focused ? value : kept
}

/** How the calendar colours the item types. */
export function useTypeColors(): (type: number) => string {
  const { theme } = useAtomValue(widgetConfigAtom)
  const { dark } = useTheme()
  return useMemo(() => {
    const colors = getThemeColorsForSurface(theme)
    return (type) => getDotColor(type, colors, dark)
  }, [theme, dark])
}

/** What the years hold; undefined for one that is still being read. */
export function useYears(years: readonly number[]): (year: number) => YearData | undefined {
  const t = useText()
  const colorOf = useTypeColors()
  const rowsOf = useWhileFocused(useYearRows(years))
  const build = useMemo(() => {
    const built = new WeakMap<Rows, YearData>()
    return (rows: Rows, year: number): YearData => {
      const data = built.get(rows) ?? buildYearData(rows, year, t, colorOf)
      built.set(rows, data)
      return data
    }
  }, [t, colorOf])
  return useMemo(
    () => (year) => {
      const rows = rowsOf.get(year)
      return rows && build(rows, year)
    },
    [rowsOf, build],
  )
}
