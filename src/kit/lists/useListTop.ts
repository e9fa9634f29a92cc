import type { FlashListRef } from '@shopify/flash-list'
import { type Ref, type RefObject, useImperativeHandle, useState } from 'react'
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native'

export interface RecordListRef {
  scrollToTop(): void
}

/** Scrolled no further than this, a list counts as being at its top. */
const TOP = 20

/**
 * What is added above must not push away what is being read; at the top it shall be seen. Hand the
 * answer to the list as props.
 */
export function useListTop<T>(list: RefObject<FlashListRef<T> | null>, ref?: Ref<RecordListRef>) {
  const [atTop, setAtTop] = useState(true)
  useImperativeHandle(ref, () => ({
    scrollToTop: () => {
      // Other entries come with it, which must not be kept where they are.
      setAtTop(true)
      list.current?.scrollToOffset({ offset: 0, animated: false })
    },
  }))
  return {
    maintainVisibleContentPosition: { disabled: atTop },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
      setAtTop(nativeEvent.contentOffset.y < TOP),
  }
}
