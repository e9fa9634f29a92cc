import type { StyleProp, TextStyle } from 'react-native'
import { Text } from '@/kit/Text'

interface Props {
  text: string
  /** Its first place in the text stands out. */
  count: number
  highlight: string
  style?: StyleProp<TextStyle>
}

/** A text about a number, which has a colour of its own. */
export function CountedText({ text, count, highlight, style }: Props) {
  const number = String(count)
  const [before = '', ...rest] = text.split(number)
  return (
    <Text style={style}>
      {before}
      {rest.length > 0 && <Text style={[style, { color: highlight }]}>{number}</Text>}
      {rest.join(number)}
    </Text>
  )
}
