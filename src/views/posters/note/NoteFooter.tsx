/*
 * Draws the line at the foot of a note's card, with the nickname on the left and the date on the
 * right. The card gives the colours and may override the spacing, as its style comes after the
 * footer's own.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { createCardStyles } from '../card-styles'
import { Rule } from '../Rule'
import { px } from '../units'
import type { FeedShareLayout } from './feed-share'

interface NoteFooterProps {
  slots: FeedShareLayout['slots']
  rule: string
  nicknameColor: string
  dateColor: string
  style: StyleProp<ViewStyle>
}

/** Who has written the note, and when. */
export function NoteFooter({ slots, rule, nicknameColor, dateColor, style }: NoteFooterProps) {
  const styles = useStyles()
  const { nickname, date } = slots
  // With neither text the rule goes too, or it would close the card above nothing.
  if (!nickname.visible && !date.visible) return null
  // The nickname's element is drawn even when it is empty: its flex of 1 is what pushes a lone
  // date to the right edge.
  return (
    <View style={[styles.footer, style]}>
      <Rule color={rule} edge="top" size={px(1)} />
      <Text style={[styles.nickname, { color: nicknameColor }]} numberOfLines={1}>
        {nickname.text}
      </Text>
      {date.visible && <Text style={[styles.date, { color: dateColor }]}>{date.text}</Text>}
    </View>
  )
}

const useStyles = createCardStyles(({ fonts }) => ({
  footer: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingTop: 13 },
  nickname: {
    ...fonts.face,
    flex: 1,
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '600',
    letterSpacing: 0.66,
  },
  date: {
    fontFamily: PLATFORM_FAMILY,
    fontSize: 11,
    lineHeight: 15,
    letterSpacing: 1.1,
    fontVariant: ['tabular-nums'],
  },
}))
