import { ScrollView, type ScrollViewProps } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { SHEET_BOTTOM_SPACING } from './sheet'

/** Lets what scrolls at the end of a sheet go on down to the window's edge, over the sheet's own foot. */
export function useSheetEnd() {
  const foot = useSafeAreaInsets().bottom + SHEET_BOTTOM_SPACING
  return {
    list: { flexGrow: 0, flexShrink: 1, marginBottom: -foot },
    content: { paddingBottom: foot },
  }
}

/** The content of a sheet that a low window has no room for. Nothing stands under it. */
export function SheetScrollView({ style, contentContainerStyle, ...props }: ScrollViewProps) {
  const end = useSheetEnd()
  return (
    <ScrollView
      {...props}
      style={[end.list, style]}
      contentContainerStyle={[contentContainerStyle, end.content]}
    />
  )
}
