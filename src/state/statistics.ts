import { COMMON } from '@/constants/common'
import type { ColorTriple, ThemeChoice } from '@/theme/type-colors'
import type { TypeKey } from '@/types/item'
import { persistedAtom } from './persisted'
import { scheduleWidgets } from './widget-feed'

type StatisticKey = `${TypeKey}_${'todo' | 'doing' | 'done' | 'giveup' | 'archive'}` | 'feed'

/** How many records each type has in each status, and how many notes there are. */
export type StatisticData = Partial<Record<StatisticKey, number>>

const NOTHING: StatisticData = Object.fromEntries([
  ...COMMON.TABS.flatMap((key) => [
    [`${key}_todo`, 0],
    [`${key}_doing`, 0],
    [`${key}_done`, 0],
  ]),
  ['feed', 0],
])

/** A write replaces the value, and only when some number differs. */
export const statisticAtom = persistedAtom<StatisticData>('statistic', NOTHING, {
  change: (value, next) => {
    const keys = new Set([...Object.keys(value), ...Object.keys(next)]) as Set<StatisticKey>
    return [...keys].some((key) => value[key] !== next[key]) ? next : value
  },
})

type ByYear<T> = Record<string, T>

/** What charts and widgets draw: per year and type, works and days. */
export type WidgetData = {
  /** For each day a code whose decimal digit k counts the works of type k + 1 done on it. */
  score?: ByYear<number[]>
  done?: ByYear<number>
  todo?: ByYear<number>
  doing?: ByYear<number>
  history?: Record<string, unknown>
} & { [K in TypeKey]?: ByYear<number[]> } & {
  [K in `${TypeKey}_${'done' | 'todo' | 'doing'}`]?: ByYear<number>
}

export const widgetDataAtom = persistedAtom<WidgetData>(
  'widgetData',
  {},
  { change: (_value, next) => next, onWrite: scheduleWidgets },
)

/** Colours that the user mixed stay, also while others are chosen. */
interface WithOwnColors {
  own?: readonly ColorTriple[]
}

export interface WidgetConfig {
  bg?: WithOwnColors & {
    selected: 'default' | 'image' | 'custom'
    data: readonly ColorTriple[] | string
  }
  theme?: WithOwnColors & { selected: ThemeChoice; data: readonly ColorTriple[] }
  shape?: { selected: 'default' | 'square'; data: 'Circle' | 'Rect' }
}

export const widgetConfigAtom = persistedAtom<WidgetConfig>(
  'widgetConfig',
  {},
  { change: (_value, next) => next, onWrite: scheduleWidgets },
)
