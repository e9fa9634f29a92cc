/*
 * Shows a row of cards that scrolls sideways, one for each type that `cardTypes` derives from the
 * user's tabs, and in each card a count for every stage that opens the matching list. The cards
 * read their counts from `statisticAtom`. An effect starts `refreshStatistics` but takes no result
 * from it, so the cards can be drawn at once with whatever the atom holds.
 */
import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { ScrollView, View } from 'react-native'
import { refreshStatistics } from '@/db/statistic-cells'
import { builtKey, useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { statisticAtom } from '@/state/statistics'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import type { TypeKey } from '@/types/item'
import { navigation } from '@/utils/navigation'
import { STAGES } from '@/utils/rounds'
import { useDatabase } from '@/views/database-context'
import { CARD_GAP, cardTypes, cardWidth } from './statistic-cards'

interface StatisticBarProps {
  /** The width that the cards share, in points. */
  containerWidth: number
  /** Free room beside them, into which they may be scrolled. */
  gutter: number
}

/** The record in numbers: a card for each type with what is to do, begun and done. */
export function StatisticBar({ containerWidth, gutter }: StatisticBarProps) {
  const { uid } = useAtomValue(userInfoAtom)
  const { headTabs } = useAtomValue(userSettingAtom)
  const database = useDatabase()
  const { fonts } = useTheme()
  const types = cardTypes(headTabs)
  // Three numbers of four digits, or the longest of their names.
  const least = 9 * (fonts.h3.fontSize ?? 0)
  // An h3 font of 20 points makes `least` 180. The width depends on how many cards share the room,
  // so it is worked out once here and handed to each of them.
  const width = cardWidth(containerWidth, types.length, least)

  // Runs on mounting and when the user or the database changes, not at each return to the page.
  // Visitors have no record to refresh. A failure is only logged, and the cards go on showing what
  // the atom holds.
  useEffect(() => {
    if (!uid) return
    refreshStatistics(database, uid).catch((error: unknown) =>
      console.error('[statistics]:', error),
    )
  }, [database, uid])

  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={{ gap: CARD_GAP, paddingHorizontal: gutter }}
      testID="statistics"
    >
      {types.map((type) => (
        <Card key={type} type={type} width={width} />
      ))}
    </ScrollView>
  )
}

/**
 * The stage travels to PersonItem as `type` and the card's type as `mode`, the reverse of their
 * names here. The keys for counts and texts put the type first and the stage second, so the order
 * matters in both places.
 */
function Card({ type, width }: { type: TypeKey; width: number }) {
  const styles = useStyles()
  const t = useText()
  const counts = useAtomValue(statisticAtom)
  return (
    <View style={[styles.card, { width }]}>
      {STAGES.map((mode) => {
        // A pair that has no count yet shows 0. Up to 9999 the number keeps the large font; from
        // 10000 on it takes the smaller one, to fit a fifth digit into the same cell.
        const count = counts[`${type}_${mode}`] ?? 0
        return (
          <Press
            key={mode}
            style={styles.cell}
            onPress={() => navigation.navigate('PersonItem', { type: mode, mode: type })}
            testID={`statistic-${type}-${mode}`}
          >
            <Text style={styles.title} numberOfLines={1}>
              {t(builtKey(`${type}_${mode}_small`))}
            </Text>
            <Text style={[styles.count, count > 9999 && styles.longCount]} numberOfLines={1}>
              {count}
            </Text>
          </Press>
        )
      })}
    </View>
  )
}

/**
 * The stages share a card equally, and `minHeight` lets it grow when the text is larger. Both
 * backgrounds are translucent: the light one lets about 7 percent of the backdrop through and the
 * dark one 90. Tabular digits are all equally wide, so a number does not shift when only its
 * digits change.
 */
const useStyles = createStyles(({ dark, fonts }) => ({
  card: {
    minHeight: 60,
    flexDirection: 'row',
    borderRadius: 14,
    backgroundColor: dark ? 'rgba(255,255,255,0.1)' : '#f4f4f4ee',
  },
  // Digits leave the bottom of their line free, so the middle lies a little lower.
  cell: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingTop: 3,
  },
  title: { ...fonts.content, opacity: 0.7 },
  count: { ...fonts.h3, fontWeight: '600', fontVariant: ['tabular-nums'] },
  longCount: { ...fonts.title, fontWeight: '600' },
}))
