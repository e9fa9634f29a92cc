import { type ReactNode, useState } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { lightColors } from '@/theme/colors'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { goBack } from '@/utils/navigation'
import { CommonStatusBar } from './CommonStatusBar'
import { IconButton } from './IconButton'
import { Text } from './Text'
import { useScreenTitle } from './useScreenTitle'

const BAR_HEIGHT = Math.max(scale(60), 44)

export interface CommonHeaderProps {
  /** Names the screen, also where something else is seen in its place. */
  title?: string
  placement?: 'left' | 'center'
  /** In the place of the title. */
  centerComponent?: ReactNode
  /** Stretches the middle over all the space between the sides. */
  centerFill?: boolean
  /** In the place of the back button; null leaves the place empty. */
  leftComponent?: ReactNode
  rightComponent?: ReactNode
  /** Goes back one screen by default. */
  onBack?: () => void
  backgroundColor?: string
  /** Without one it follows the app's theme. "transparent" lies over a picture. */
  theme?: 'dark' | 'light' | 'transparent'
}

const FIXED_LOOKS = {
  dark: { ground: '#000', text: '#fff', statusBar: 'light' },
  light: { ground: lightColors.pageBackground, text: lightColors.text, statusBar: 'dark' },
  transparent: { ground: 'transparent', text: '#fff', statusBar: 'light' },
} as const

/** The header of a screen, below the top safe area. */
export function CommonHeader({
  title = '',
  placement = 'left',
  centerComponent,
  centerFill = false,
  leftComponent,
  rightComponent,
  onBack = goBack,
  backgroundColor,
  theme,
}: CommonHeaderProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { top, left, right } = useSafeAreaInsets()
  const t = useText()
  useScreenTitle(title)
  const [sides, setSides] = useState({ left: 0, right: 0 })
  const looks = theme && FIXED_LOOKS[theme]
  const overPicture = theme === 'transparent'
  const color = looks?.text ?? colors.text
  const centred = placement === 'center' && !centerFill

  const measure = (side: 'left' | 'right') => (event: LayoutChangeEvent) => {
    const { width } = event.nativeEvent.layout
    setSides((known) => (known[side] === width ? known : { ...known, [side]: width }))
  }
  // The wider side sets the distance on both, or the middle would not be in the middle.
  const distance = Math.max(sides.left, sides.right)

  return (
    <View
      style={{
        paddingTop: top,
        paddingLeft: left,
        paddingRight: right,
        backgroundColor: backgroundColor ?? looks?.ground ?? colors.pageBackground,
      }}
      testID="header"
    >
      {looks && <CommonStatusBar content={looks.statusBar} />}
      <View style={styles.bar}>
        <View onLayout={measure('left')} style={styles.side}>
          {leftComponent === undefined ? (
            <IconButton
              name="chevron-left"
              size={28}
              color={color}
              style={overPicture && styles.onPicture}
              onPress={onBack}
              accessibilityLabel={t('back')}
              testID="header-back"
            />
          ) : (
            leftComponent
          )}
        </View>
        <View
          style={
            centred
              ? [styles.centred, { left: distance, right: distance }]
              : [styles.middle, overPicture && styles.afterDisc]
          }
          pointerEvents="box-none"
        >
          {centerComponent ??
            (title !== '' && (
              <Text
                style={[styles.title, { color }, overPicture && styles.titleOnPicture]}
                numberOfLines={1}
                accessibilityRole="header"
                testID="header-title"
              >
                {title}
              </Text>
            ))}
        </View>
        <View onLayout={measure('right')} style={styles.side}>
          {rightComponent}
        </View>
      </View>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  bar: {
    height: BAR_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  side: { flexDirection: 'row', alignItems: 'center' },
  middle: { flex: 1, paddingRight: 8 },
  afterDisc: { paddingLeft: 8 },
  centred: { position: 'absolute', alignItems: 'center' },
  title: { ...fonts.h4, fontWeight: '600' },
  onPicture: {
    marginLeft: 8,
    borderRadius: 22,
    backgroundColor: 'rgba(0,0,0,0.28)',
  },
  titleOnPicture: {
    textShadowColor: 'rgba(0,0,0,0.5)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
}))
