import { useState } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { goBack } from '@/utils/navigation'

export const PAGES = [{ key: 'record' }, { key: 'detail' }] as const

interface Props {
  /** Which page is chosen, and how far the pager is on its way. */
  page: number
  place: SharedValue<number>
  onChoose: (page: number) => void
  /** The page's cover lies behind the bar; else its text does. */
  onCover: boolean
  onShare: () => void
  onMore: () => void
}

/** Floats over both pages of a work: back, the switch between them, share and more. */
export function ItemTopBar({ page, place, onChoose, onCover, onShare, onMore }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { top } = useSafeAreaInsets()
  const t = useText()
  const look = onCover ? styles.onCover : styles.onPage
  const color = onCover ? '#fff' : colors.text
  return (
    <View style={[styles.bar, { top: top + 4 }]} pointerEvents="box-none" testID="item-bar">
      <IconButton
        name="chevron-left"
        size={28}
        color={color}
        style={[styles.disc, look]}
        onPress={goBack}
        accessibilityLabel={t('back')}
        testID="header-back"
      />
      <PageSwitch page={page} place={place} onChoose={onChoose} onCover={onCover} />
      <View style={styles.end}>
        <IconButton
          name="export-variant"
          size={22}
          color={color}
          style={[styles.disc, look]}
          onPress={onShare}
          accessibilityLabel={t('share')}
          testID="item-share"
        />
        <IconButton
          name="dots-horizontal"
          color={color}
          style={[styles.disc, look]}
          onPress={onMore}
          accessibilityLabel={t('more')}
          testID="item-more"
        />
      </View>
    </View>
  )
}

function PageSwitch({
  page,
  place,
  onChoose,
  onCover,
}: Pick<Props, 'page' | 'place' | 'onChoose' | 'onCover'>) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const [width, setWidth] = useState(0)
  const mark = useAnimatedStyle(() => ({ transform: [{ translateX: place.get() * width }] }))
  // Both are as wide as the wider one.
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const measured = Math.ceil(nativeEvent.layout.width)
    setWidth((known) => Math.max(known, measured))
  }
  return (
    <View style={[styles.switch, onCover ? styles.onCover : styles.onPage]} role="tablist">
      <Animated.View
        style={[styles.mark, { width }, !onCover && { backgroundColor: colors.entryInner }, mark]}
      />
      {PAGES.map(({ key }, index) => (
        <Press
          key={key}
          style={[styles.choice, { minWidth: width }]}
          onLayout={measure}
          onPress={() => onChoose(index)}
          accessibilityRole="tab"
          aria-selected={index === page}
          testID={`item-page-${key}`}
        >
          <Text
            style={[
              styles.choiceText,
              { color: onCover ? '#fff' : colors.text, opacity: index === page ? 1 : 0.82 },
            ]}
          >
            {t(key)}
          </Text>
        </Press>
      ))}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  bar: {
    position: 'absolute',
    left: 12,
    right: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  end: { flexDirection: 'row', gap: 8 },
  disc: { borderRadius: 22 },
  // Dark enough for white texts before a white cover.
  onCover: { backgroundColor: 'rgba(0,0,0,0.64)' },
  onPage: { backgroundColor: colors.card, boxShadow: '0 2px 10px rgba(20,30,50,0.12)' },
  switch: { flexDirection: 'row', padding: 3, borderRadius: 22 },
  mark: {
    position: 'absolute',
    top: 3,
    bottom: 3,
    left: 3,
    borderRadius: 19,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  choice: { height: 38, paddingHorizontal: 16, alignItems: 'center', justifyContent: 'center' },
  choiceText: { ...fonts.title, fontWeight: '600' },
}))
