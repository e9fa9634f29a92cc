import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { getFeedType } from '@/i18n/phrases'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { TimeAgo } from '@/kit/TimeAgo'
import { createStyles } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import type { DateInput } from '@/utils/days'
import { getFeedThumbImage } from '@/utils/images'
import { excerpt, joinLines } from '@/utils/text'
import { Label } from './Label'

interface NoteCardProps {
  /** Who has written it, and about what. */
  children?: ReactNode
  photos?: readonly string[]
  text?: string
  labels?: readonly LabelRef[]
  foot: ReactNode
  /** A tap beside the card's own controls. */
  onPress?: () => void
  testID: string
}

/** A note in a list: its work, its first pictures and lines, its topics. */
export function NoteCard({
  children,
  photos = [],
  text = '',
  labels = [],
  foot,
  ...card
}: NoteCardProps) {
  const styles = useStyles()
  const { onPress, testID } = card
  const line = joinLines(excerpt(text))
  const hasContent = photos.length > 0 || line !== ''
  const content = (
    <>
      {photos.length > 0 && (
        <View style={styles.photos}>
          {photos.map((uri, index) => (
            <Image key={index} source={{ uri: getFeedThumbImage(uri) }} style={styles.photo} lazy />
          ))}
        </View>
      )}
      {line !== '' && <Text numberOfLines={4}>{line}</Text>}
    </>
  )
  return (
    // Screen readers and keys take its controls one by one, and the text opens the note for them.
    <Press
      style={styles.card}
      onPress={onPress}
      accessible={false}
      accessibilityRole="none"
      focusable={false}
      testID={testID}
    >
      {children}
      {onPress ? (
        <Press style={styles.content} onPress={onPress} testID={`${testID}-open`}>
          {content}
        </Press>
      ) : (
        hasContent && <View style={styles.content}>{content}</View>
      )}
      <Label label={labels} />
      <View style={styles.foot}>{foot}</View>
    </Press>
  )
}

/** How long ago, and for whom when that is not everybody. */
export function NoteTime({ time, feedType }: { time: DateInput; feedType: number }) {
  const styles = useStyles()
  const t = useText()
  const names = getFeedType(t)
  const name = Object.values(names)[feedType] ?? ''
  const rest = name === names.FEED_PUBLIC ? '' : ` · ${name}`
  return <TimeAgo style={styles.small} time={time} rest={rest} />
}

const useStyles = createStyles(({ colors, fonts }) => ({
  card: {
    marginHorizontal: 12,
    marginBottom: 10,
    padding: 10,
    gap: 10,
    borderRadius: 8,
    backgroundColor: colors.card,
  },
  content: { gap: 10 },
  photos: { flexDirection: 'row', gap: 8 },
  photo: { flex: 1, height: 150, borderRadius: 8 },
  foot: { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap' },
  small: { ...fonts.body, color: colors.quietText },
}))
