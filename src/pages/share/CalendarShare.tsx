/*
 * Shows a week or a month of the calendar as a card to share. The period is the central state: it
 * feeds useCalendarPoster, decides which set of templates is offered, and is changed from the
 * settings sheet. The item that comes back is drawn as a card and also goes into the prompt and
 * fingerprint for drawn posters. While loading, or when the period has no records, a substitute
 * view is passed along as missing.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { CalendarPeriodType, ShareRouteParams } from '@/types/share'
import { DateFormatter } from '@/utils/dates'
import { CalendarMonthEditorialSection } from '@/views/posters/calendar/CalendarMonthEditorialSection'
import { CalendarWeekCartoonSection } from '@/views/posters/calendar/CalendarWeekCartoonSection'
import { CalendarWeekSection } from '@/views/posters/calendar/CalendarWeekSection'
import type { CalendarShareItem } from '@/views/posters/calendar/share-items'
import {
  CALENDAR_MONTH_TEMPLATES,
  CALENDAR_WEEK_TEMPLATES,
  DEFAULT_CALENDAR_MONTH_TEMPLATE_ID,
  DEFAULT_CALENDAR_WEEK_TEMPLATE_ID,
} from '@/views/posters/calendar/templates'
import { CalendarSettings } from './CalendarSettings'
import { DrawnPostersPage } from './drawn-posters/DrawnPostersPage'
import { buildCalendarFingerprint, buildCalendarPrompt } from './drawn-posters/prompts/calendar'
import { CALENDAR_DRAWN_TEMPLATE } from './drawn-posters/source'
import { type ShownPeriod, useCalendarPoster } from './useCalendarPoster'
import { useTemplates } from './useTemplates'

type CalendarParams = Extract<ShareRouteParams, { type: 'calendar-week' }>['item']

/** A week or a month of the calendar. */
export function CalendarShare({ initialView, calendarTypes }: CalendarParams) {
  // The route only sets the first view. From then on the settings sheet decides, and a later
  // change of initialView has no effect here.
  const [period, setPeriod] = useState<ShownPeriod>({ view: initialView, offset: 0 })
  const { item, loading } = useCalendarPoster(period, calendarTypes)
  // Each view keeps its own choice.
  const week = useTemplates(
    CALENDAR_WEEK_TEMPLATES,
    DEFAULT_CALENDAR_WEEK_TEMPLATE_ID,
    CALENDAR_DRAWN_TEMPLATE,
  )
  const month = useTemplates(
    CALENDAR_MONTH_TEMPLATES,
    DEFAULT_CALENDAR_MONTH_TEMPLATE_ID,
    CALENDAR_DRAWN_TEMPLATE,
  )
  // Both hooks run on every render, as React requires, and the view just selects which result
  // reaches the page. Someone who goes from week to month and back finds the week card still
  // chosen.
  const cards = period.view === 'week' ? week : month
  const { nickname } = useAtomValue(userInfoAtom)
  // False while loading as well, so the board stays null until records are there. That is why
  // missing has to ask for loading a second time, to tell waiting from an empty period.
  const hasRecords = !loading && item.records.length > 0

  const plainCard =
    period.view === 'month' ? (
      <CalendarMonthEditorialSection item={item} />
    ) : (
      <CalendarWeekSection item={item} />
    )
  // Every id other than 'cartoon' gives the plain card of the view.
  const card = cards.chosen === 'cartoon' ? <CalendarWeekCartoonSection item={item} /> : plainCard
  const poster = { item, nickname, periodType: period.view }
  // The name is cut to the month for a month view: a start of 2024-05-01 gives "Nomra 2024-05",
  // whereas a week keeps the whole start date.
  return (
    <DrawnPostersPage
      name={`Nomra ${period.view === 'month' ? item.startDate.slice(0, 7) : item.startDate}`}
      ready={!loading}
      cards={cards}
      settings={(sheet) => <CalendarSettings {...sheet} period={period} onChange={setPeriod} />}
      source={{
        scope: { kind: period.view },
        shown: item.startDate,
        board: hasRecords ? plainCard : null,
        // Prompt and fingerprint are built from the same poster and options, so they describe the
        // same picture. The fingerprint comes after the spread and would win over a field of that
        // name in the prompt.
        describe: (options) => ({
          ...buildCalendarPrompt(poster, options),
          fingerprint: buildCalendarFingerprint(poster, options),
        }),
      }}
      missing={
        hasRecords ? undefined : loading ? (
          <Waiting />
        ) : (
          <NoRecords view={period.view} item={item} />
        )
      }
    >
      {card}
    </DrawnPostersPage>
  )
}

function Waiting() {
  const styles = useStyles()
  return (
    <View style={styles.box}>
      <Spinner />
    </View>
  )
}

interface NoRecordsProps {
  view: CalendarPeriodType
  item: CalendarShareItem
}

/**
 * Names the first and last day, for instance 2024.05.06 — 2024.05.12, so that it is clear which
 * period came up empty.
 */
function NoRecords({ view, item: { startDate, endDate } }: NoRecordsProps) {
  const styles = useStyles()
  const t = useText()
  const days = [startDate, endDate].map((day) => DateFormatter(day, 'YYYY.MM.DD'))
  return (
    <View style={styles.box} testID="share-empty">
      <Text style={styles.empty}>
        {t(view === 'month' ? 'share_calendar_month_empty' : 'share_calendar_empty')}
      </Text>
      <Text style={styles.days}>{days.join(' — ')}</Text>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  box: { minHeight: 240, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 16 },
  empty: { ...fonts.h4, textAlign: 'center' },
  days: { ...fonts.subtitle, color: colors.quietText },
}))
