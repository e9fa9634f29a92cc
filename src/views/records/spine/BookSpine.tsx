/*
 * Draws a single book spine that opens its record when pressed. Sizes and prepared text come in
 * with the layout, while the cover is loaded here and decides the colour of the text: once the
 * image has loaded, its contrast is worked out and the ink follows. Until then, or when the image
 * fails, the ink suits the plain card. One token shared by the reading and the clean-up keeps a
 * late answer for an old cover from being used.
 */
import { useDeferredValue, useEffect, useRef, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { useFailure } from '@/kit/useFailure'
import { TouchContext } from '@/state/hand-over'
import { darkColors, lightColors } from '@/theme/colors'
import { createStyles, useTheme } from '@/theme/styles'
import { hexToRgbArray } from '@/utils/colors'
import { getItemThumbImage } from '@/utils/images'
import { openRecord } from '@/views/records/RowFrame'
import type { RecordItem } from '@/views/records/record-item'
import { Overlay } from './Overlay'
import { SpineBookmarkRibbon } from './SpineBookmarkRibbon'
import { FINE, SpineText } from './SpineText'
import {
  type AbortToken,
  getSpineContrast,
  prefersDarkText,
  type SpineContrast,
} from './spine-contrast'
import type { SpineLayout } from './spine-layout'
import { getSpineBookmarkProgress } from './spine-ribbon'
import shading from './spine-shading.png'
import { authorOf } from './useSpineLayouts'

interface Props {
  book: RecordItem
  spine: SpineLayout
  showBookmark: boolean
}

/** A book as it stands on the shelf: the left edge of its cover under title and author. */
export function BookSpine({ book, spine, showBookmark }: Props) {
  const styles = useStyles()
  const { fonts } = useTheme()
  const t = useText()
  // Books that rush past stand there without their covers, which take longest to draw.
  const cover = useDeferredValue(getItemThumbImage(book), '')
  const { isShown, isDark, readCover, dropCover } = useCover(cover)
  // Null takes away both the ribbon and the spoken progress. The ribbon also needs a place in the
  // layout, so progress may be read out without a ribbon.
  const progress = showBookmark ? getSpineBookmarkProgress(book) : null
  const author = authorOf(book)
  // Empty parts are dropped before joining, so a book without author or progress leaves no stray
  // comma. Step 3 of 10 is read as the progress title and "3/10".
  const words = [
    book.title,
    author,
    progress && `${t('progress_overview_title')} ${progress.step}/${progress.total}`,
  ]
  const ink = isDark ? styles.darkText : styles.lightText
  // This title is the prepared text of the layout, not the plain title of the book that the label
  // above uses.
  const { width, height, padding, paddingTop, gap, title, ribbon } = spine
  return (
    <Press
      style={[styles.spine, { width, height }]}
      onPress={() => {
        // Looked up at the moment of the press and not while rendering, so the current state of
        // the touch decides.
        if (!TouchContext.current) openRecord(book)
      }}
      accessibilityLabel={words.filter(Boolean).join('，')}
      pressedOpacity={0.75}
      testID="book-spine"
    >
      <View style={styles.inside}>
        {isShown && (
          <Image
            source={{ uri: cover }}
            style={styles.cover}
            contentPosition="left"
            cachePolicy="memory-disk"
            allowDownscaling
            recyclingKey={`${cover}_${width}_${height}`}
            onLoad={readCover}
            onError={dropCover}
          />
        )}
        <Overlay source={shading} />
        <View
          style={[styles.content, { paddingTop, paddingBottom: padding, gap }]}
          testID="book-spine-content"
        >
          <SpineText content={title} style={[fonts.body, ink]} />
          {author !== '' && (
            <SpineText content={spine.author} style={[fonts.label, ink]} align="bottom" />
          )}
        </View>
      </View>
      {progress && ribbon && <SpineBookmarkRibbon ribbon={ribbon} step={progress.step} />}
    </Press>
  )
}

/** What of a cover can be seen, and whether dark text reads best on it. */
function useCover(cover: string) {
  const { card } = useTheme().colors
  // Kept together with its cover, so an answer for the previous cover is ignored as soon as the
  // cover changes, without a reset. In the time between loading and answer the card still decides
  // the ink.
  const [answer, setAnswer] = useState<{ cover: string; isDark: SpineContrast } | null>(null)
  const [failed, dropCover] = useFailure(cover)
  // The token of the latest reading; null until a cover has loaded for the first time.
  const request = useRef<AbortToken>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another cover ends the work on the last one
  useEffect(
    () => () => {
      // Runs when the cover changes and when the spine goes away, so a reading still under way
      // sets no state afterwards.
      if (request.current) request.current.aborted = true
    },
    [cover],
  )

  // Called when the image has loaded. A failed reading gives null instead of throwing, and null
  // later counts as dark text.
  const readCover = async () => {
    // The image may report a load more than once for the same cover; withdrawing the earlier
    // reading leaves at most one that can answer.
    if (request.current) request.current.aborted = true
    const signal: AbortToken = { aborted: false }
    request.current = signal
    // A cover that cannot be read is a cover all the same.
    const isDark = await getSpineContrast(cover, { signal }).catch(() => null)
    // Checks the token of this very call, because the ref may hold that of a newer reading after
    // the wait.
    if (!signal.aborted) setAnswer({ cover, isDark })
  }
  // An empty cover stands for the first, deferred render or for a book without a picture; neither
  // mounts an image.
  const isShown = cover !== '' && !failed
  // Before the cover is there, the text stands on the card.
  const isDark =
    isShown && answer?.cover === cover
      ? (answer.isDark ?? true)
      : prefersDarkText(hexToRgbArray(card) ?? [])
  return {
    isShown,
    isDark,
    readCover,
    dropCover,
  }
}

/**
 * Without an offset the shadow surrounds the letters evenly. Each ink adds the opposite tone as
 * its glow, so the text stands out from a mixed cover.
 */
const GLOW = { textShadowOffset: { width: 0, height: 0 }, textShadowRadius: FINE }

const useStyles = createStyles(({ colors }) => {
  // Needed on both boxes: the outer one carries background and outline, and the inner one clips
  // the cover to the same shape. The ribbon is a child of the outer box, which does not clip, so
  // it may reach beyond the spine.
  const corners = { borderTopLeftRadius: 2.5, borderTopRightRadius: 2.5 }
  return {
    spine: {
      ...corners,
      backgroundColor: colors.card,
      boxShadow: `0 0 0 0.5px ${colors.border}`,
    },
    inside: { ...corners, flex: 1, overflow: 'hidden' },
    cover: {
      position: 'absolute',
      top: 0,
      left: 0,
      width: '100%',
      height: '100%',
      backgroundColor: colors.card,
    },
    content: { flex: 1, alignItems: 'center' },
    // On the colours of covers, which no theme changes.
    darkText: { ...GLOW, color: lightColors.primary, textShadowColor: darkColors.text },
    lightText: { ...GLOW, color: darkColors.text, textShadowColor: lightColors.primary },
  }
})
