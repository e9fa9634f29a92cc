import type { ReactNode } from 'react'
import { StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Standing } from '@/kit/Standing'
import { createStyles } from '@/theme/styles'

interface Props {
  /** Tells the sets of actions apart that take each other's places. */
  actions: string
  children: ReactNode
}

/** The actions under a list, above the bottom safe area. */
export function FootBar({ actions, children }: Props) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  return (
    <Standing content={actions} style={[styles.bar, { paddingBottom: bottom + 4 }]}>
      {children}
    </Standing>
  )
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
