/*
 * Fits the text in the browser by handing its element, its full size and the smallest scale to
 * fitText.
 */
import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { type Text as NativeText, StyleSheet } from 'react-native'
import { Text } from '@/kit/Text'
import { fitText } from '@/platform/fit-text.web'
import type { FitText as OnPhones } from './FitText'

export function FitText({ minimumFontScale, ...props }: ComponentProps<typeof OnPhones>) {
  const text = useRef<NativeText>(null)
  const { fontSize = 0, lineHeight } = StyleSheet.flatten(props.style)
  // Without a dependency list it runs after every render, before the browser paints.
  useLayoutEffect(() => fitText(text.current, { fontSize, lineHeight }, minimumFontScale))
  return <Text ref={text} {...props} />
}
