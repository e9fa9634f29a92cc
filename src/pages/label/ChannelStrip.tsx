/*
 * Shows the chosen channels as a row of pictures that scrolls sideways, with a button at its end
 * that clears them all. The choice belongs to the caller: a press only reports an id, and the
 * strip changes when new `channels` come in. Beyond a fixed number of pictures the strip also
 * fades at both ends and scrolls to its end whenever the width of its content changes, which
 * brings a newly added channel into view.
 */
import { useRef } from 'react'
import { ScrollView, View } from 'react-native'
import { Gradient } from '@/components/Gradient'
import { IconButton } from '@/components/IconButton'
import { Press } from '@/components/Press'
import { ChannelIcons } from '@/components/record-view/ChannelIcons'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { pictureOf } from './channel-rows'

/** More than these need not fit side by side. */
const FITTING = 7

interface Props {
  channels: readonly UserLabel[]
  onRemove: (id: string) => void
  onClear: () => void
}

/** The channels chosen so far; a press takes one out. */
export function ChannelStrip({ channels, onRemove, onClear }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Needed to scroll from `onContentSizeChange`, which runs once the new content has been
  // measured; scrolling any earlier would stop at the old end.
  const strip = useRef<ScrollView>(null)
  // Stands below the hooks, because they must run in the same order on every drawing, with or
  // without channels.
  if (channels.length === 0) return <Text style={styles.hint}>请选择</Text>
  // Seven pictures of 44 and the padding of 10 on either side take 328; with the eighth, the fades
  // and the scrolling set in.
  const overflows = channels.length > FITTING
  return (
    <View style={styles.row} testID="channel-strip">
      <View style={styles.strip}>
        <ScrollView
          ref={strip}
          horizontal
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.pictures}
          onContentSizeChange={() => overflows && strip.current?.scrollToEnd()}
        >
          {channels.map(({ id, content, options }) => (
            <Press
              key={id}
              style={styles.picture}
              onPress={() => onRemove(id)}
              accessibilityLabel={`${t('delete')} ${content}`}
              testID={`chosen-channel-${id}`}
            >
              <ChannelIcons channels={pictureOf(options)} size={32} ground={colors.entryInner} />
            </Press>
          ))}
        </ScrollView>
        {overflows && (
          <>
            <Gradient
              colors={[colors.pageBackground, colors.pageBackground]}
              fadeIn
              style={[styles.fade, styles.atStart]}
            />
            <Gradient
              colors={[colors.pageBackground, colors.pageBackground]}
              fadeIn
              style={[styles.fade, styles.atEnd]}
            />
          </>
        )}
      </View>
      <IconButton
        name="close-circle"
        size={20}
        color={colors.inactiveColor}
        onPress={onClear}
        accessibilityLabel={t('entry_clear_date')}
        testID="channel-clear"
      />
    </View>
  )
}

/**
 * The hint's line is as high as the row, 52, so the page does not jump when the first channel is
 * chosen or the last one goes. Both fades use the same gradient, and `atStart` mirrors it so that
 * it runs the other way.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  hint: {
    ...fonts.subtitle,
    color: colors.quietText,
    lineHeight: 52,
    paddingHorizontal: 16,
  },
  row: { height: 52, flexDirection: 'row', alignItems: 'center', paddingRight: 8 },
  strip: { flex: 1 },
  pictures: { paddingHorizontal: 10 },
  picture: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  fade: { position: 'absolute', top: 0, bottom: 0, width: 28 },
  atStart: { left: 0, transform: [{ scaleX: -1 }] },
  atEnd: { right: 0 },
}))
