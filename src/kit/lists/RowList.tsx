import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list'
import { type Ref, useImperativeHandle, useRef } from 'react'
import type { ViewStyle } from 'react-native'
import { useTheme } from '@/theme/styles'
import { useListTop } from './useListTop'
import { useReadingOrder } from './useReadingOrder'

type Own = 'data' | 'onScroll' | 'contentContainerStyle' | 'showsVerticalScrollIndicator'

interface Props<T> extends Omit<FlashListProps<T>, Own> {
  data: readonly T[]
  contentContainerStyle?: ViewStyle
  ref?: Ref<FlashListRef<T> | null>
}

/** A long list of rows with the margins of a page; only those near the screen are drawn. */
export function RowList<T>({ ref, extraData, contentContainerStyle, ...props }: Props<T>) {
  const theme = useTheme()
  const list = useRef<FlashListRef<T>>(null)
  useImperativeHandle<FlashListRef<T> | null, FlashListRef<T> | null>(ref, () => list.current)
  useReadingOrder(list, props.data)
  const top = useListTop(list)
  return (
    <FlashList
      ref={list}
      keyboardShouldPersistTaps="handled"
      {...top}
      {...props}
      // Other colours and fonts draw the rows anew.
      extraData={[theme, extraData]}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ flexGrow: 1, paddingHorizontal: 16, ...contentContainerStyle }}
    />
  )
}
