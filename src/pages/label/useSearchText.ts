import type { FlashListRef } from '@shopify/flash-list'
import { type RefObject, useState } from 'react'
import { debounce } from '@/utils/timing'

const SEARCH_PAUSE_MS = 300

/** The text by which is searched, and what takes the typing; a list shows new answers from its top. */
export function useSearchText<T>(
  list?: RefObject<FlashListRef<T> | null>,
): [text: string, type: (text: string) => void] {
  const [text, setText] = useState('')
  const [typed] = useState(() =>
    debounce((next: string) => {
      list?.current?.scrollToOffset({ offset: 0, animated: false })
      setText(next)
    }, SEARCH_PAUSE_MS),
  )
  return [text, typed]
}
