import { type ComponentProps, useSyncExternalStore } from 'react'
import { CalendarFormatter } from '@/utils/dates'
import type { DateInput } from '@/utils/days'
import { Text } from './Text'
import { followMinutes } from './useNow'

/** How long ago something was. It follows the time, and draws only what reads otherwise by now. */
export const useTimeAgo = (time: DateInput, format = CalendarFormatter): string =>
  useSyncExternalStore(followMinutes, () => format(time))

interface TimeAgoProps extends Omit<ComponentProps<typeof Text>, 'children'> {
  time: DateInput
  /** What follows in the same line. */
  rest?: string
  format?: typeof CalendarFormatter
}

export const TimeAgo = ({ time, rest = '', format, ...text }: TimeAgoProps) => (
  <Text {...text}>{useTimeAgo(time, format) + rest}</Text>
)
