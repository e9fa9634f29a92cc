import { View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { CardCover } from '../CardCover'
import { SONGTI } from '../faces'
import { px, pxRaw } from '../units'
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
  return (
    <View style={styles.shell}>
      <View style={[styles.paper, !cover.visible && styles.bare]}>
        {cover.visible && <CardCover uri={cover.text} style={styles.cover} />}
        <ArchiveTexts layout={layout} colors={PAPER} look={styles} />
      </View>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  shell: { padding: px(5), backgroundColor: PAPER.canvas },
  paper: {
    alignItems: 'center',
    paddingTop: px(45),
    paddingHorizontal: px(27),
    paddingBottom: px(18),
    borderWidth: px(1),
    borderColor: PAPER.border,
    backgroundColor: PAPER.paper,
    overflow: 'hidden',
  },
  bare: { minHeight: px(525), justifyContent: 'flex-end' },
  cover: { width: px(246), height: px(298) },
  title: {
    ...fonts.faceBold,
    marginTop: px(15),
    fontSize: px(29),
    lineHeight: px(38),
    letterSpacing: pxRaw(0.35),
    textAlign: 'center',
    color: PAPER.ink,
  },
  creator: {
    ...fonts.face,
    marginTop: px(5),
    fontSize: px(14),
    lineHeight: px(21),
    textAlign: 'center',
    color: PAPER.muted,
  },
  meta: {
    ...fonts.face,
    marginTop: px(3),
    fontSize: px(12),
    lineHeight: px(19),
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: PAPER.faint,
  },
  extras: { marginTop: px(10), justifyContent: 'center' },
  labels: { justifyContent: 'center' },
  divider: {
    alignSelf: 'stretch',
    height: px(1),
    marginTop: px(22),
    backgroundColor: PAPER.accent,
    opacity: 0.8,
  },
  name: { ...fonts.faceBold, fontSize: px(11), lineHeight: px(17), color: PAPER.ink },
  date: { fontFamily: SONGTI, color: PAPER.ink },
}))
