import { View } from 'react-native'
import type { CaptureFrameProps } from './CaptureFrame'

/** Browsers draw a copy of it in any size. */
export const CaptureFrame = ({ view, style, children, testID }: CaptureFrameProps) => (
  <View ref={view} testID={testID} style={[style, { overflow: 'hidden' }]}>
    {children}
  </View>
)
