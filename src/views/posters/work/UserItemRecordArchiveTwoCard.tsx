import { View } from 'react-native'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { createStyles } from '@/theme/styles'
import { CardCover } from '../CardCover'
import { px, pxRaw } from '../units'
import { ArchiveTexts } from './card-parts'
import type { UserItemShareLayout } from './layout'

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

const useStyles = createStyles(({ fonts }) => ({
  shell: { padding: px(23), backgroundColor: PAPER.canvas },
  paper: {
    borderWidth: px(1),
    borderColor: PAPER.border,
    backgroundColor: PAPER.paper,
    overflow: 'hidden',
  },
  cover: { width: '100%', height: px(313) },
  details: { paddingTop: px(20), paddingHorizontal: px(20), paddingBottom: px(10) },
  bare: { minHeight: px(475), justifyContent: 'flex-end' },
  title: {
    ...fonts.faceBold,
    fontSize: px(25),
    lineHeight: px(31),
    letterSpacing: pxRaw(-0.35),
    color: PAPER.ink,
  },
  creator: {
    ...fonts.face,
    marginTop: px(12),
    fontSize: px(16),
    lineHeight: px(21),
    fontWeight: '400',
    color: PAPER.muted,
  },
  meta: {
    ...fonts.face,
    marginTop: px(6),
    fontSize: px(14),
    lineHeight: px(19),
    fontVariant: ['tabular-nums'],
    color: PAPER.faint,
  },
  extras: { marginTop: px(12) },
  labels: { flex: 1, justifyContent: 'flex-end' },
  divider: { height: px(1), marginTop: px(18), backgroundColor: PAPER.rule },
  name: {
    ...fonts.face,
    fontSize: px(12),
    lineHeight: px(17),
    fontWeight: '600',
    color: PAPER.ink,
  },
  date: { fontFamily: PLATFORM_FAMILY, color: PAPER.faint },
}))
