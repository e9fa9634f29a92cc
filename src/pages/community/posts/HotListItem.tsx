/*
 * Draws a heading and below it a strip of covers with their titles, for one post's payload of
 * works. A press hands the work and the database to `openWork`, which takes it from there. A
 * payload without works leaves just the heading.
 */
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { HotList } from '@/types/platform'
import { getItemThumbImage } from '@/utils/images'
import { useDatabase } from '@/views/database-context'
import { openWork } from '@/views/notes/open-work'

/** Works that are much talked about, side by side. Each opens the user's own record, or a preview. */
export function HotListItem({ payload }: { payload: HotList }) {
  const styles = useStyles()
  const database = useDatabase()

  // Works are keyed by their position. In the thumbnail's argument the work is spread last, so the
  // two empty strings only stand in for image fields that it lacks.
  return (
    <View style={styles.list}>
      <Text style={styles.heading}>{payload.text}</Text>
      {payload.items.length > 0 && (
        <Strip style={styles.strip} contentContainerStyle={styles.works}>
          {payload.items.map((item, index) => (
            <Press
              key={index}
              style={styles.work}
              onPress={() => openWork(database, { item })}
              accessibilityLabel={item.title}
              testID="hot-work"
            >
              <Image
                source={{ uri: getItemThumbImage({ image: '', customImage: '', ...item }) }}
                style={styles.cover}
                lazy
              />
              <Text style={styles.title} numberOfLines={2}>
                {item.title}
              </Text>
            </Press>
          ))}
        </Strip>
      )}
    </View>
  )
}

/**
 * The width of the cover and of its title's column; the cover's height follows from it, 76 * 1.42
 * = 107.92.
 */
const COVER_WIDTH = 76

/**
 * The strip's margin of -10 and the padding of 10 inside it cancel out: the first cover lines up
 * with the heading, yet covers can scroll up to the edge.
 */
const useStyles = createStyles(({ fonts }) => ({
  list: { gap: 10 },
  heading: { ...fonts.title, fontWeight: '600' },
  // Up to the edges of the card.
  strip: { marginHorizontal: -10 },
  works: { gap: 10, paddingHorizontal: 10 },
  work: { width: COVER_WIDTH, gap: 6 },
  cover: { width: COVER_WIDTH, height: COVER_WIDTH * 1.42, borderRadius: 6 },
  title: { ...fonts.body, textAlign: 'center' },
}))
