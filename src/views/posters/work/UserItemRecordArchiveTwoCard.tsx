/*
 * Draws a poster page with a wide cover at the top of a bordered white sheet and the texts of the
 * record beneath it. The cover's address and its visibility come from the layout's slots, while
 * the texts, labels and rating are left to ArchiveTexts, which gets the whole layout. PAPER serves
 * both the styles here and, passed on as colors, the stars and labels.
 */
import { View } from 'react-native'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { ArchiveTexts } from './card-parts'
import type { UserItemShareLayout } from './layout'

/**
 * No style here uses accent; it reaches the page through ArchiveTexts, which paints the stars with
 * it.
 */
const PAPER = {
  canvas: '#F6F6F5',
  paper: '#FFFFFF',
  ink: '#171816',
  muted: '#454744',
  faint: '#969895',
  accent: '#7C8060',
  border: '#D5D6D3',
  rule: '#D3D4D1',
}

/** A white page below a wide cover. */
export function UserItemRecordArchiveTwoCard({ layout }: { layout: UserItemShareLayout }) {
  const styles = useStyles()
  // Without a cover the details also take the bare style, at least 475 high with the texts at the
  // bottom, so the sheet does not shrink to the height of its few lines.
  const { cover } = layout.slots
  return (
    <View style={styles.shell}>
      <View style={styles.paper}>
        {cover.visible && <CardCover uri={cover.text} style={styles.cover} />}
        <View style={[styles.details, !cover.visible && styles.bare]}>
          <ArchiveTexts layout={layout} colors={PAPER} look={styles} />
        </View>
      </View>
    </View>
  )
}

/**
 * The set is also handed to ArchiveTexts as look, which requires every key from title to date;
 * removing one of those no longer compiles.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  shell: { padding: 23, backgroundColor: PAPER.canvas },
  paper: {
    borderWidth: 1,
    borderColor: PAPER.border,
    backgroundColor: PAPER.paper,
    overflow: 'hidden',
  },
  cover: { width: '100%', height: 313 },
  details: { paddingTop: 20, paddingHorizontal: 20, paddingBottom: 10 },
  bare: { minHeight: 475, justifyContent: 'flex-end' },
  title: {
    ...fonts.faceBold,
    fontSize: 25,
    lineHeight: 31,
    letterSpacing: -0.35,
    color: PAPER.ink,
  },
  creator: {
    ...fonts.face,
    marginTop: 12,
    fontSize: 16,
    lineHeight: 21,
    fontWeight: '400',
    color: PAPER.muted,
  },
  meta: {
    ...fonts.face,
    marginTop: 6,
    fontSize: 14,
    lineHeight: 19,
    fontVariant: ['tabular-nums'],
    color: PAPER.faint,
  },
  extras: { marginTop: 12 },
  labels: { flex: 1, justifyContent: 'flex-end' },
  divider: { height: 1, marginTop: 18, backgroundColor: PAPER.rule },
  name: { ...fonts.face, fontSize: 12, lineHeight: 17, fontWeight: '600', color: PAPER.ink },
  date: { fontFamily: PLATFORM_FAMILY, color: PAPER.faint },
}))
