import { type Ref, useRef, useState } from 'react'
import { ScrollView, type ScrollViewProps } from 'react-native'
import { device } from '@/platform/device'

interface Props extends Omit<ScrollViewProps, 'onLayout' | 'onContentSizeChange'> {
  ref?: Ref<ScrollView>
}

/** A line that scrolls sideways, also within pages that are swiped. */
export function Strip(props: Props) {
  const widths = useRef({ strip: Number.POSITIVE_INFINITY, content: 0 })
  const [goesOn, setGoesOn] = useState(false)
  const measure = (part: 'strip' | 'content', width: number) => {
    widths.current[part] = width
    // Rounding may differ by one.
    setGoesOn(widths.current.content > widths.current.strip + 1)
  }
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      // With it Android gives every swipe here to the strip, without it to the page around.
      nestedScrollEnabled={goesOn}
      {...(device.os === 'android' && {
        onLayout: ({ nativeEvent }) => measure('strip', nativeEvent.layout.width),
        onContentSizeChange: (width) => measure('content', width),
      })}
      {...props}
    />
  )
}
