import { useEffect, useEffectEvent, useRef } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { useText } from '@/i18n/i18n'
import { ClearButton } from '@/kit/ClearButton'
import { Icon } from '@/kit/icons/Icon'
import { onDomEvent } from '@/platform/dom-events'
import { createStyles, useTheme } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import { resolveThumb } from '@/utils/thumb'

const MOST = 5
const STAR_WIDTH = 44
/** What stands beside the stars in a narrow window. */
const BESIDE_STARS = 160
const PLACES = Array.from({ length: MOST }, (_, i) => i + 1)

const KEY_STEPS: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  Home: -MOST,
  End: MOST,
}

interface StarRatingProps {
  /** A rating code; -1 without a rating. */
  thumb: number
  /** Gets 10 to 50, or -1 when the rating was taken away. */
  onChange: (thumb: number) => void
  /** Whether a rating can be taken away again. */
  clearable?: boolean
  accessibilityLabel?: string
  testID?: string
}

/** Five stars of which one taps, or draws a finger over, as many as a work deserves. */
export function StarRating({
  thumb,
  onChange,
  clearable = false,
  accessibilityLabel,
  testID = 'star-rating',
}: StarRatingProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const view = useRef<View>(null)
  const stars = resolveThumb(thumb) ?? 0
  const name = accessibilityLabel ?? t('rating')
  const { width } = useWindowDimensions()
  const starWidth = clamp((width - BESIDE_STARS) / MOST, 32, STAR_WIDTH)

  const choose = (wanted: number) => {
    const next = clamp(wanted, clearable ? 0 : 1, MOST)
    if (next !== stars) onChange(next > 0 ? next * 10 : -1)
  }
  // Old ratings can be half a star; a step leads to the next whole one.
  const move = (by: number) => choose(by > 0 ? Math.floor(stars + by) : Math.ceil(stars + by))
  const point = ({ x }: { x: number }) => choose(Math.ceil(x / starWidth))

  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    const step = KEY_STEPS[event.key]
    if (step === undefined || event.altKey || event.ctrlKey || event.metaKey) return
    event.preventDefault()
    move(step)
  })
  useEffect(() => onDomEvent(view.current, 'keydown', (event) => takeKey(event)), [])

  // A finger that moves up or down scrolls the page around it.
  const pan = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-6, 6])
    .failOffsetY([-12, 12])
    .onStart(point)
    .onUpdate(point)
  const tap = Gesture.Tap()
    .runOnJS(true)
    .onEnd(({ x }) => choose(clamp(Math.ceil(x / starWidth), 1, MOST)))

  return (
    <View style={styles.row}>
      {clearable && stars > 0 && (
        <ClearButton
          color={colors.inactiveColor}
          onPress={() => onChange(-1)}
          accessibilityLabel={`${t('entry_clear_date')} ${name}`}
          testID={`${testID}-clear`}
        />
      )}
      <GestureDetector gesture={Gesture.Race(pan, tap)} touchAction="pan-y">
        <View
          ref={view}
          style={styles.stars}
          tabIndex={0}
          accessible
          role="slider"
          accessibilityLabel={name}
          aria-valuemin={0}
          aria-valuemax={MOST}
          aria-valuenow={stars}
          aria-valuetext={stars > 0 ? t('rating_stars', { stars }) : t('none')}
          accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
          onAccessibilityAction={({ nativeEvent }) =>
            move(nativeEvent.actionName === 'increment' ? 1 : -1)
          }
          testID={testID}
        >
          {PLACES.map((place) => (
            <View key={place} style={[styles.star, { width: starWidth }]} pointerEvents="none">
              <Icon
                name={
                  stars >= place ? 'star' : stars > place - 1 ? 'star-half-full' : 'star-outline'
                }
                size={30}
                color={stars > place - 1 ? colors.brandText : colors.inactiveColor}
              />
            </View>
          ))}
        </View>
      </GestureDetector>
    </View>
  )
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  stars: { flexDirection: 'row', borderRadius: 8, cursor: 'pointer' },
  star: { height: 44, alignItems: 'center', justifyContent: 'center' },
}))
