import { useState } from 'react'
import type { LayoutChangeEvent } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppSize } from '@/theme/useAppSize'

/**
 * The width between the gutters of an area that fills the page's width. Before it is laid out, and
 * again after a rotation, the window tells it.
 */
export function useAreaWidth(gutter: number) {
  const { width: whole } = useAppSize()
  const { left, right } = useSafeAreaInsets()
  const window = whole - left - right
  const [measured, setMeasured] = useState({ window: 0, width: 0 })

  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width } = nativeEvent.layout
    setMeasured((known) =>
      known.window === window && Math.abs(known.width - width) < 0.5 ? known : { window, width },
    )
  }
  const width = measured.window === window && measured.width > 0 ? measured.width : window
  return { width: Math.max(0, width - 2 * gutter), onLayout }
}
