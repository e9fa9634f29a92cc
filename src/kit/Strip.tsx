import { ScrollView, type ScrollViewProps } from 'react-native'

/** A line that scrolls sideways. */
export function Strip(props: ScrollViewProps) {
  return (
    <ScrollView
      horizontal
      // Else phones with Android turn the page around it.
      nestedScrollEnabled
      showsHorizontalScrollIndicator={false}
      {...props}
    />
  )
}
