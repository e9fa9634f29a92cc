/*
 * Shows when the episodes of one series come out and opens the sheets that change this. The record
 * of the item and the cached answer of the catalogues go into computeChase, whose result feeds the
 * headline, the calendar and the day sheet. Until the item has a chase record the page is a
 * preview drawn from the cache alone: no day can be pressed and no sheet exists. The sheets write
 * to the item, which comes back through useUserItem and is computed again.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useMemo, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useNow } from '@/kit/useNow'
import { useParams } from '@/kit/useParams'
import { chaseCacheAtom, loadChaseCache } from '@/state/chase-cache'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import type { DateKey } from '@/types/chase'
import type { UserItem } from '@/types/record'
import { chaseMonths, computeChase, isPreviewEnded } from '@/utils/chase/compute'
import { activeChaseSource, chaseCacheKey, getChase } from '@/utils/chase/tracking'
import { formatDateKey } from '@/utils/days'
import { useUserItem } from '@/views/useUserItem'
import { ChaseMonthCalendar } from './ChaseMonthCalendar'
import { headlineText, sourceNotes } from './chase-texts'
import { DaySheet } from './DaySheet'
import { RuleSheet } from './RuleSheet'
import { SettingsSheet } from './SettingsSheet'
import { useChaseStart } from './useChaseStart'

/** When the episodes of a series come out. It begins to track the series by itself. */
export function ChaseScreen() {
  const t = useText()
  const { id } = useParams('Chase')
  const item = useUserItem(id)
  // The void makes the effect return undefined; React would take a returned promise for a cleanup
  // function. The schedule does not wait for the cache, and follows the atom once it is filled.
  useEffect(() => void loadChaseCache(), [])
  // The key gives each item a Schedule of its own, so a chosen day or an open sheet does not carry
  // over to another series. Until the item is there, only an empty screen with the general title
  // shows.
  return item ? (
    <Schedule key={id} item={item} />
  ) : (
    <Screen title={t('chase_title')} testID="chase" />
  )
}

/**
 * Holds all state of the page. The item must exist already, which is why the lookup happens one
 * level up.
 */
function Schedule({ item }: { item: UserItem }) {
  const styles = useStyles()
  const t = useText()
  const now = useNow()
  const starting = useChaseStart(item)
  // Undefined as long as the catalogues have no answer in the cache; everything below has to cope
  // with that.
  const entry = useAtomValue(chaseCacheAtom)[chaseCacheKey(item)]
  const { weekStartDay } = useAtomValue(userSettingAtom)
  // Stays set when the sheet closes, since close resets only the name of the sheet. It is
  // undefined until a day is pressed for the first time.
  const [date, setDate] = useState<DateKey>()
  // One value for all three sheets, so at most one of them is visible at a time.
  const [sheet, setSheet] = useState<'day' | 'settings' | 'rule'>()

  // Missing while the series is not tracked. Most of the page turns on this: the settings button,
  // the touch of the days, the sheets and the notes of the catalogues.
  const chase = getChase(item)
  // Memoised because it goes into the dependencies of the computation below; a new object at each
  // render would make that run every time.
  const source = useMemo(() => activeChaseSource(item, entry), [item, entry])
  // A tracked series is computed from its record and the active source. An untracked one gets an
  // empty record and the raw cache entry, which yields the preview. The time is a dependency too,
  // so the result moves on as useNow does.
  const result = useMemo(
    () => computeChase(chase ?? {}, chase ? source : entry, now),
    [chase, source, entry, now],
  )
  // One map serves the calendar and the day sheet, so both show the same state of a day. Each date
  // must occur once in the result, as a later one would replace an earlier one.
  const days = useMemo(
    () => new Map(result.calendar.map((day) => [day.date, day])),
    [result.calendar],
  )
  // Taken from the same moment as the result, so the marked day and the computed releases cannot
  // disagree around midnight.
  const today = formatDateKey(now)
  // Such a series has nothing left to preview: the months, the calendar heading and the foot all
  // go, and the headline stands alone.
  const previewEnded = !chase && isPreviewEnded(entry)
  const close = () => setSheet(undefined)
  // The date is set together with the sheet, so that the sheet opens on the pressed day and not on
  // the one before it.
  const openDay = (day: DateKey) => {
    setDate(day)
    setSheet('day')
  }
  // The upper card, the months and the foot form one surface. The foot is therefore drawn even
  // without the note about pending episodes, as it closes the surface with its rounded corners.
  return (
    <Screen
      title={item.title}
      rightComponent={
        chase && (
          <IconButton
            name="cog"
            size={22}
            onPress={() => setSheet('settings')}
            accessibilityLabel={t('chase_settings')}
            testID="chase-settings"
          />
        )
      }
      testID="chase"
    >
      <ChaseMonthCalendar
        months={previewEnded ? [] : chaseMonths(result.calendar, today, result)}
        days={days}
        today={today}
        firstDay={weekStartDay}
        releaseTime={chase?.time}
        onPressDate={chase ? openDay : undefined}
        head={
          <View style={styles.head}>
            <View style={styles.card}>
              <Text style={styles.headline} testID="chase-headline">
                {headlineText(item, entry, result, t)}
              </Text>
              {chase && <ReleaseTime time={chase.time} onPress={() => setSheet('settings')} />}
              {!chase && !previewEnded && <Sources item={item} starting={starting} />}
            </View>
            {!previewEnded && (
              <View style={[styles.card, styles.top]}>
                <View style={styles.heading}>
                  <Text style={styles.title} accessibilityRole="header">
                    {t('chase_calendar')}
                  </Text>
                  {chase && <RuleLink onPress={() => setSheet('rule')} />}
                </View>
                {!chase && days.size === 0 && (
                  <Text style={[styles.note, styles.empty]}>{t('chase_calendar_empty')}</Text>
                )}
              </View>
            )}
          </View>
        }
        foot={
          previewEnded ? undefined : (
            <View style={[styles.card, styles.end]}>
              {result.pending && days.size > 0 && (
                <Text style={styles.note} testID="chase-pending">
                  {t('chase_pending')}
                </Text>
              )}
            </View>
          )
        }
      />
      {chase && (
        <>
          <DaySheet
            itemId={item.id}
            date={date}
            day={date ? days.get(date) : undefined}
            visible={sheet === 'day'}
            close={close}
          />
          <SettingsSheet
            itemId={item.id}
            time={chase.time}
            visible={sheet === 'settings'}
            close={close}
          />
          <RuleSheet
            item={item}
            chase={chase}
            source={source}
            visible={sheet === 'rule'}
            close={close}
          />
        </>
      )}
    </Screen>
  )
}

/**
 * Leads to the settings whether or not a time is set; without one the text says so instead of
 * showing an hour.
 */
function ReleaseTime({ time, onPress }: { time?: string; onPress: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <Press style={styles.time} onPress={onPress} testID="chase-time">
      <Text style={styles.note}>
        {time ? t('chase_summary_time', { time }) : t('chase_summary_no_time')}
      </Text>
      <Icon name="chevron-right" size={18} color={colors.quietText} />
    </Press>
  )
}

function RuleLink({ onPress }: { onPress: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <Press style={styles.link} onPress={onPress} testID="chase-rule">
      <Text style={styles.linkText}>{t('chase_rule')}</Text>
      <Icon name="chevron-right" size={18} color={colors.brandText} />
    </Press>
  )
}

/** While a series is not tracked: what the catalogues say, or that they are being asked. */
function Sources({ item, starting }: { item: UserItem; starting: boolean }) {
  // The entry is read from the atom here again, with the same key as in Schedule, so the notes
  // change as soon as an answer is stored.
  const styles = useStyles()
  const t = useText()
  const entry = useAtomValue(chaseCacheAtom)[chaseCacheKey(item)]
  // The spinner shows only before the first answer; once fetchedAt is set, a later request runs
  // without it. The notes turn to the warning colour only if isTv is exactly false, not while it
  // is unknown. Their text keys serve as React keys, so sourceNotes must not give the same one
  // twice.
  return (
    <>
      {starting && !entry?.fetchedAt && (
        <View style={styles.loading}>
          <Spinner size="small" />
          <Text style={styles.note}>{t('chase_loading')}</Text>
        </View>
      )}
      {sourceNotes(item, entry, starting).map(({ key, values }) => (
        <Text
          key={key}
          style={[styles.note, entry?.isTv === false && styles.warning]}
          testID="chase-note"
        >
          {t(key, values)}
        </Text>
      ))}
    </>
  )
}

/**
 * Rows that can be pressed are at least 44 high, more than their text needs; the negative margins
 * take part of that extra space back.
 */
const useStyles = createStyles(({ colors, fonts, dark }) => ({
  head: { gap: 12, paddingTop: 4 },
  card: {
    gap: 6,
    padding: 12,
    borderRadius: 14,
    backgroundColor: dark ? colors.card : colors.entryInner,
  },
  // The months stand between the two, each drawn for itself.
  top: { paddingBottom: 6, borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  end: { marginTop: -1, paddingTop: 1, borderTopLeftRadius: 0, borderTopRightRadius: 0 },
  headline: { ...fonts.h3, fontWeight: '700' },
  time: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 2, marginBottom: -10 },
  note: { ...fonts.subtitle, color: colors.quietText },
  empty: { paddingBottom: 12 },
  warning: { color: colors.dangerText },
  loading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  heading: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginTop: -6,
  },
  title: { ...fonts.h4, fontWeight: '600' },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center' },
  linkText: { ...fonts.subtitle, color: colors.brandText },
}))
