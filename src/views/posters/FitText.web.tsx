import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { type Text as NativeText, StyleSheet } from 'react-native'
import { Text } from '@/kit/Text'
import { fitText } from '@/platform/fit-text.web'
import type { FitText as OnPhones } from './FitText'

export function FitText({ minimumFontScale, ...props }: ComponentProps<typeof OnPhones>) {
  const text = useRef<NativeText>(null)
  const size = StyleSheet.flatten(props.style).fontSize ?? 0
  useLayoutEffect(() => fitText(text.current, size, minimumFontScale))
  return <Text ref={text} {...props} />
}
