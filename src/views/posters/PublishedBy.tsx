/*
 * Prints the user's nickname and, unless undated, a line with the time beneath it.
 * DateTimeFormatter is called in each render, so the time is not held fixed between renders.
 */
import { useAtomValue } from 'jotai'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { DateTimeFormatter } from '@/utils/dates'

interface PublishedByProps {
  color: string
  undated?: boolean
  style: StyleProp<ViewStyle>
}

/** Who has made the card, and at what time. */
export function PublishedBy({ color, undated = false, style }: PublishedByProps) {
  const styles = useStyles()
  const { nickname } = useAtomValue(userInfoAtom)
  // The colour stands last in both lists and so wins over one from the theme's fonts.
  return (
    <View style={style}>
      <Text style={[styles.name, { color }]}>{nickname}</Text>
      {!undated && <Text style={[styles.date, { color }]}>{`发布于 ${DateTimeFormatter()}`}</Text>}
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  name: { ...fonts.title },
  date: { ...fonts.subtitle },
}))
