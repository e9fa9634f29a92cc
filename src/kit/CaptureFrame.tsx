import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { frameView } from '@/platform/capture'

export interface CaptureFrameProps {
  /** What `captureView` takes. */
  view: RefObject<View | null>
  /** Needs a colour: pictures know no clear ground. */
  style?: StyleProp<ViewStyle>
  children: ReactNode
  testID?: string
}

/** Holds what is captured. For a picture that would be too large it shows it smaller for a moment. */
export function CaptureFrame({ view, style, children, testID }: CaptureFrameProps) {
  const size = useRef({ width: 0, height: 0 })
  const [smaller, setSmaller] = useState<{ share: number; width: number; height: number }>()
  useEffect(() => {
    if (!view.current) return
    frameView(view.current, {
      size: () => size.current,
      shrink: (share) => setSmaller(share < 1 ? { share, ...size.current } : undefined),
    })
  }, [view])
  const { share = 1, width = 0, height = 0 } = smaller ?? {}
  return (
    <View
      ref={view}
      testID={testID}
      collapsable={false}
      style={[style, CLIP, smaller && { width: width * share, height: height * share }]}
    >
      <View
        onLayout={({ nativeEvent: { layout } }) => {
          if (!smaller) size.current = { width: layout.width, height: layout.height }
        }}
        style={
          smaller && { width, height, transform: [{ scale: share }], transformOrigin: 'top left' }
        }
      >
        {children}
      </View>
    </View>
  )
}

const CLIP = { overflow: 'hidden' } as const
