/*
 * Draws a work as an album page with its cover centred above the texts. The card itself places
 * only the paper and the cover; ArchiveTexts gets the same layout for the rest, together with the
 * colours and the whole style sheet of this card.
 */
import { View } from 'react-native'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { SONGTI } from '../faces'
import { ArchiveTexts } from './card-parts'
import type { UserItemShareLayout } from './layout'

const PAPER = {
  canvas: '#F2EFE8',
  paper: '#F3F0E9',
  ink: '#1E1E1C',
  muted: '#4F4E49',
  faint: '#77736D',
  accent: '#A64C32',
  border: '#3B3B38',
}

/** A page of an album: the cover in the middle, the texts below. */
export function UserItemRecordArchiveOneCard({ layout }: { layout: UserItemShareLayout }) {
  const styles = useStyles()
  const { cover } = layout.slots
  // Without a cover the paper is still at least 525 high and the texts sink to its lower edge, so
  // the page does not shrink to the height of a few lines.
  return (
    <View style={styles.shell}>
      <View style={[styles.paper, !cover.visible && styles.bare]}>
        {cover.visible && <CardCover uri={cover.text} style={styles.cover} />}
        <ArchiveTexts layout={layout} colors={PAPER} look={styles} />
      </View>
    </View>
  )
}

/**
 * Only `shell`, `paper`, `bare` and `cover` are used here. The entries from `title` on are handed
 * to ArchiveTexts within `look`, so a change of their names concerns it too.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  shell: { padding: 5, backgroundColor: PAPER.canvas },
  paper: {
    alignItems: 'center',
    paddingTop: 45,
    paddingHorizontal: 27,
    paddingBottom: 18,
    borderWidth: 1,
    borderColor: PAPER.border,
    backgroundColor: PAPER.paper,
    overflow: 'hidden',
  },
  bare: { minHeight: 525, justifyContent: 'flex-end' },
  cover: { width: 246, height: 298 },
  title: {
    ...fonts.faceBold,
    marginTop: 15,
    fontSize: 29,
    lineHeight: 38,
    letterSpacing: 0.35,
    textAlign: 'center',
    color: PAPER.ink,
  },
  creator: {
    ...fonts.face,
    marginTop: 5,
    fontSize: 14,
    lineHeight: 21,
    textAlign: 'center',
    color: PAPER.muted,
  },
  meta: {
    ...fonts.face,
    marginTop: 3,
    fontSize: 12,
    lineHeight: 19,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: PAPER.faint,
  },
  extras: { marginTop: 10, justifyContent: 'center' },
  labels: { justifyContent: 'center' },
  divider: {
    alignSelf: 'stretch',
    height: 1,
    marginTop: 22,
    backgroundColor: PAPER.accent,
    opacity: 0.8,
  },
  name: { ...fonts.faceBold, fontSize: 11, lineHeight: 17, color: PAPER.ink },
  date: { fontFamily: SONGTI, color: PAPER.ink },
}))
