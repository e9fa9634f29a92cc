import { type ReactNode, useRef } from 'react'
import { ScrollView, View } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { ClearButton } from './ClearButton'
import { Gradient } from './Gradient'
import { Text } from './Text'

interface Props {
  /** The pictures of what was picked, in the order of the picks. */
  children: readonly ReactNode[]
  /** More than these go beyond the strip's ends. */
  fitting: number
  /** Stands there before anything is picked. */
  hint: string
  onClear: () => void
  testID: string
}

/** What was picked so far, side by side; the last pick is always in sight. */
export function PickStrip({ children, fitting, hint, onClear, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const strip = useRef<ScrollView>(null)
  const goesOn = children.length > fitting
  if (children.length === 0) {
    return (
      <View style={styles.strip}>
        <Text style={styles.hint}>{hint}</Text>
      </View>
    )
  }
  const ground = [colors.pageBackground, colors.pageBackground]
  return (
    <View style={styles.strip} testID={testID}>
      <View style={styles.window}>
        <ScrollView
          ref={strip}
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="always"
          onContentSizeChange={() => {
            if (goesOn) strip.current?.scrollToEnd({ animated: true })
          }}
          contentContainerStyle={[styles.picks, goesOn && styles.wide]}
        >
          {children}
        </ScrollView>
        {goesOn && (
          <>
            <Gradient colors={ground} fadeIn style={[styles.fade, styles.atEnd]} />
            <Gradient colors={ground} fadeIn style={[styles.fade, styles.atStart]} />
          </>
        )}
      </View>
      <ClearButton size={22} onPress={onClear} testID={`${testID}-clear`} />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  strip: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 4,
    borderBottomWidth: 1,
    borderBottomColor: colors.entryLine,
  },
  hint: { ...fonts.title, color: colors.quietText },
  window: { flex: 1 },
  picks: { alignItems: 'center', gap: 4 },
  wide: { paddingHorizontal: 16 },
  fade: { position: 'absolute', top: 0, bottom: 0, width: 20 },
  atEnd: { right: 0 },
  atStart: { left: 0, transform: [{ scaleX: -1 }] },
}))
