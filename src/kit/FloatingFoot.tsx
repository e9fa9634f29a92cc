import type { ReactNode } from 'react'
import { View, type ViewProps } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { device } from '@/platform/device'
import { createStyles } from '@/theme/styles'

export const FOOT_WIDTH = 500
export const FOOT_MARGIN = 16
export const FOOT_GAP = 10

interface Props extends Pick<ViewProps, 'pointerEvents' | 'testID' | 'children'> {
  /** Between the page and what floats over it. */
  ground: ReactNode
}

/** What can be done on a page, in a row over its end. */
export function FloatingFoot({ ground, ...row }: Props) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  return (
    <View style={styles.layer} pointerEvents="box-none">
      {ground}
      <View
        {...row}
        style={[
          styles.row,
          { marginBottom: Math.max(device.os === 'ios' ? bottom - 10 : bottom, 12) },
        ]}
      />
    </View>
  )
}

const useStyles = createStyles(() => ({
  layer: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center' },
  row: {
    flexDirection: 'row',
    justifyContent: 'center',
    gap: FOOT_GAP,
    width: '100%',
    maxWidth: FOOT_WIDTH,
    paddingHorizontal: FOOT_MARGIN,
  },
}))
