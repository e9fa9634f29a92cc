import type { ReactNode } from 'react'
import { View } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { CommonHeader, type CommonHeaderProps } from './CommonHeader'

interface ScreenProps extends CommonHeaderProps {
  /** What groups and cards lie on: "soft" is all of the screen, "cards" only what is below the header. */
  ground?: 'soft' | 'cards'
  /** In the place of the usual header. */
  header?: ReactNode
  testID?: string
  children?: ReactNode
}

/** The frame of a screen: its header and, below it, all the rest of the display. */
export function Screen({ ground, header, testID, children, ...usual }: ScreenProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={[styles.screen, ground && styles.soft]} testID={testID}>
      {header ?? (
        <CommonHeader
          backgroundColor={ground === 'soft' ? colors.background : undefined}
          {...usual}
        />
      )}
      {children}
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.pageBackground },
  soft: { backgroundColor: colors.background },
}))
