/*
 * Draws the monthly heat map and its square form with made-up activity, on various grounds and at
 * several sizes. The function busy builds each filled month by repeating a short pattern of days,
 * and the results are spread into both components, so the same month can be compared in either
 * form. The present month depends on today's date; the others are fixed.
 */
import { StyleSheet, View } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { createStyles } from '@/theme/styles'
import { dayOfKey, daysInMonth } from '@/utils/days'
import { useToday } from '@/views/calendar/useToday'
import type { MonthlyActivity } from '@/views/statistics/activity'
import { HeatmapSquare } from '@/views/statistics/HeatmapSquare'
import { MonthlyHeatmap } from '@/views/statistics/MonthlyHeatmap'
import { getDefaultWidgetBgColors, getWidgetBackgroundLook } from '@/views/statistics/widget-look'
import { Chapter, Row, Specimen, State } from './Specimen'
import { PHOTOS } from './samples'

/**
 * Each day has at least as many counts as bits in its mask: 7 goes with five bits, 3 with just
 * one, and 0 with none. Keep this when adding days, so that no day has a type without a count.
 */
const DAYS = [
  { count: 1, typeMask: 0b1 },
  { count: 2, typeMask: 0b11 },
  { count: 0, typeMask: 0 },
  { count: 3, typeMask: 0b10 },
  { count: 7, typeMask: 0b11111 },
  { count: 1, typeMask: 0b100 },
  { count: 0, typeMask: 0 },
  { count: 4, typeMask: 0b11000 },
]

/**
 * Independent of the theme and of props, so it is computed once when the module loads.
 */
const LIGHT = getWidgetBackgroundLook({
  selected: 'custom',
  data: [
    [240, 240, 230],
    [200, 220, 240],
  ],
})

/** Something happens on most days up to the last one. */
function busy(year: number, month: number, last = daysInMonth(year, month)) {
  // The index starts at 0 while days of the month start at 1. The pattern has eight entries, so
  // the 9th of a month, index 8, takes entry 8 % 8 = 0 again. Both arrays made from this end at
  // last.
  const days = Array.from({ length: last }, (_, day) => DAYS[day % DAYS.length])
  const activity: MonthlyActivity = {
    counts: days.map((day) => day?.count ?? 0),
    typeMasks: days.map((day) => day?.typeMask ?? 0),
  }
  return { year, month, ...activity }
}

/** Heat maps. */
export function MonthShowcase() {
  const styles = useStyles()
  const today = dayOfKey(useToday())
  // getMonth counts from 0, but the month passed on counts from 1.
  const [year, month] = [today.getFullYear(), today.getMonth() + 1]
  // The arrays stop at today: on the 10th they have ten entries, and the later days of the month
  // have none.
  const present = busy(year, month, today.getDate())
  // Has no counts or masks at all, which differs from arrays filled with zeros.
  const empty = { year: 2025, month: 6 }
  // March 2025 begins on a Saturday. Counted from Monday, 5 blank days and 31 days make 36, one
  // more than five weeks hold.
  const sixWeeks = busy(2025, 3)
  // February 2021 begins on a Monday and has 28 days, so it fills exactly four weeks. This holds
  // just for weeks that start on Monday, hence weekStartDay={1} where it is drawn.
  const fourWeeks = busy(2021, 2)
  return (
    <Chapter>
      <Specimen
        name="MonthlyHeatmap"
        about="A month on the ground of its card: dark, light or a picture"
        ground="edge"
      >
        <View style={styles.ground}>
          <MonthlyHeatmap {...present} />
        </View>
        <View style={styles.ground}>
          <MonthlyHeatmap {...empty} />
        </View>
        <View style={styles.ground}>
          <Gradient
            colors={getDefaultWidgetBgColors()}
            towards="bottom"
            style={StyleSheet.absoluteFill}
          />
          <MonthlyHeatmap {...sixWeeks} weekStartDay={1} ground="dark" />
        </View>
        <View style={styles.ground}>
          <Image source={{ uri: PHOTOS.wide }} style={StyleSheet.absoluteFill} />
          <MonthlyHeatmap {...present} ground="picture" />
        </View>
      </Specimen>
      <Specimen name="HeatmapSquare" about="The same as the home screen shows it">
        <Row>
          <State name="200">
            <HeatmapSquare {...present} size={200} />
          </State>
          <State name="160">
            <HeatmapSquare {...sixWeeks} weekStartDay={1} size={160} />
          </State>
          <State name="background">
            <HeatmapSquare
              {...fourWeeks}
              weekStartDay={1}
              size={128}
              background={getWidgetBackgroundLook(undefined, PHOTOS.square)}
            />
          </State>
          <State name="background">
            <HeatmapSquare {...present} size={128} background={LIGHT} />
          </State>
          <State name="128">
            <HeatmapSquare {...empty} size={128} />
          </State>
        </Row>
      </Specimen>
    </Chapter>
  )
}

const useStyles = createStyles(() => ({
  ground: { paddingVertical: 16 },
}))
