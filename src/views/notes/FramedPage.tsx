/*
 * Puts a closed box in the place of an embedded page and swaps it for the real frame after a tap.
 * The box and the frame get the same size, worked out from the page and the width of the note. A
 * page that has an address also gets a link under it, before and after opening.
 */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { NoteFrame } from './NoteFrame'
import type { FrameBlock } from './note-blocks'
import { useNoteLook } from './note-look'

/** A page within a note. Each one costs as much as a browser's window, so it waits for a tap. */
export function FramedPage({ page: { source, width, height } }: { page: FrameBlock }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const look = useNoteLook()
  const t = useText()
  const [open, setOpen] = useState(false)
  // The page never gets wider than the note: in a note 360 wide, a page of 800 becomes 360, one of
  // 200 stays 200, and one without a width takes the full 360. The height is passed on as it is.
  const size = { width: Math.min(width ?? look.width, look.width), height }
  return (
    <View style={styles.page}>
      {open ? (
        <NoteFrame source={source} {...size} />
      ) : (
        <Press style={[styles.closed, size]} onPress={() => setOpen(true)} testID="note-page-show">
          <Icon name="earth" size={24} color={colors.subText} />
          <Text style={styles.show}>{t('note_page_show')}</Text>
        </Press>
      )}
      {'uri' in source && <PageLink uri={source.uri} />}
    </View>
  )
}

/** A page that needs its scripts shows little here. */
function PageLink({ uri }: { uri: string }) {
  // The address is cut to one line and may shrink, which leaves room for the icon beside it. The
  // tap goes to the note's own link handler.
  const styles = useStyles()
  const { colors } = useTheme()
  const { onLinkPress } = useNoteLook()
  return (
    <Press
      style={styles.link}
      onPress={() => onLinkPress(uri)}
      accessibilityRole="link"
      testID="note-page-link"
    >
      <Text style={styles.address} numberOfLines={1}>
        {uri}
      </Text>
      <Icon name="open-in-new" size={16} color={colors.brandText} />
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { marginVertical: 10 },
  closed: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 44,
    borderRadius: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    backgroundColor: colors.card,
    overflow: 'hidden',
  },
  show: { ...fonts.body, color: colors.subText, textAlign: 'center' },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  address: { ...fonts.body, flexShrink: 1, color: colors.brandText },
}))
