/*
 * Lays out its children in a row under a hairline, padded at the bottom to stay clear of the safe
 * area.
 */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { createStyles } from '@/theme/styles'

/** The actions under a list, above the bottom safe area. */
export function FootBar({ children }: { children: ReactNode }) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  // An inset of 34 gives a padding of 38, and no inset still leaves 4.
  return <View style={[styles.bar, { paddingBottom: bottom + 4 }]}>{children}</View>
}

const useStyles = createStyles(({ colors }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingTop: 4,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.entryLine,
    backgroundColor: colors.pageBackground,
  },
}))
