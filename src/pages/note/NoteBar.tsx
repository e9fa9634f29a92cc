import { useText } from '@/i18n/i18n'
import { FloatingFoot } from '@/kit/FloatingFoot'
import { type Glass, GlassLayer, useGlassSurface } from '@/kit/Glass'
import { Gradient } from '@/kit/Gradient'
import { Icon } from '@/kit/icons/Icon'
import { Press, type PressProps } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { useStanding } from '@/kit/useStanding'
import { pressed } from '@/platform/spoken'
import { createStyles, useTheme } from '@/theme/styles'
import { useLike } from '@/views/notes/useLike'
import type { ShownNote } from './shown-note'

interface Props {
  note: ShownNote
  /** The comment that is not sent yet, or what a new one would be. */
  draft: string
  placeholder: string
  onWrite: () => void
  /** Changes the note; missing on those of others. */
  onEdit?: () => void
}

/** Floats over the end of the page: a comment, the note's own actions, the like. */
export function NoteBar({ note, draft, placeholder, onWrite, onEdit }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const glass = useGlassSurface(HEIGHT / 2, 0.85)
  const stands = useStanding(true, null)
  const isPublic = note.feedType === 0
  return (
    <FloatingFoot
      ground={
        <Gradient
          colors={[colors.pageBackground, colors.pageBackground]}
          opacities={[0, 0.85]}
          towards="bottom"
          style={styles.fade}
        />
      }
      // It comes up under the finger that has sent a comment.
      pointerEvents={stands ? 'box-none' : 'box-only'}
      testID="note-page-bar"
    >
      {isPublic && (
        <Press
          style={[styles.surface, styles.pill]}
          onPress={onWrite}
          accessibilityLabel={draft || placeholder}
          testID="note-page-write"
        >
          <GlassLayer glass={glass} />
          <Text style={draft === '' && styles.placeholder} numberOfLines={1}>
            {draft || placeholder}
          </Text>
        </Press>
      )}
      {onEdit && (
        <Round
          glass={glass}
          onPress={onEdit}
          accessibilityLabel={t('edit')}
          testID="note-page-edit"
        >
          <Icon name="pencil-outline" size={22} />
        </Round>
      )}
      {isPublic && <Heart note={note} glass={glass} />}
    </FloatingFoot>
  )
}

function Heart({ note, glass }: { note: ShownNote; glass: Glass }) {
  const t = useText()
  const { liked, toggle } = useLike(note)
  return (
    <Round
      glass={glass}
      onPress={() => void toggle()}
      accessibilityLabel={t('like')}
      {...pressed(liked)}
      testID="note-page-like"
    >
      <Icon
        name={liked ? 'cards-heart' : 'cards-heart-outline'}
        size={22}
        color={liked ? LIKED : undefined}
      />
    </Round>
  )
}

function Round({ glass, children, ...props }: PressProps & { glass: Glass }) {
  const styles = useStyles()
  return (
    <Press {...props} style={[styles.surface, styles.round]}>
      <GlassLayer glass={glass} />
      {children}
    </Press>
  )
}

const LIKED = '#d84b34'
const HEIGHT = 50

const useStyles = createStyles(({ colors }) => ({
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 110 },
  surface: {
    height: HEIGHT,
    borderRadius: HEIGHT / 2,
    justifyContent: 'center',
    boxShadow: '0 4px 16px rgba(20,30,50,0.14)',
  },
  pill: { flex: 1, paddingHorizontal: 18 },
  placeholder: { color: colors.quietText },
  round: { width: HEIGHT, alignItems: 'center' },
}))
