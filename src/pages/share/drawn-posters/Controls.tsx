/*
 * Shows the styles, the buttons for models and wishes, and the main button that starts or cancels
 * a poster. The choices come in as props and go out through callbacks, so the parent owns them.
 * Whether startedAt is set switches between two states: idle, where things can be chosen, and
 * busy, where the choices are locked and the main button cancels.
 */
import { View } from 'react-native'
import type { IconName } from '@/constants/icon-name'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Standing } from '@/kit/Standing'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { usePercent } from './PosterPreview'
import { POSTER_STYLES } from './prompts/styles'

interface ControlsProps {
  styleId: string
  onStyle: (id: string) => void
  onModels: () => void
  onPrompt: () => void
  /**
   * Called for a start and for a cancel alike; the parent tells them apart by whether a run is on.
   */
  onGenerate: () => void
  /** The choices made before have been read. */
  isRead: boolean
  /** There is a card to draw from. */
  hasCard: boolean
  /** One of the posters is chosen. */
  hasPoster: boolean
  /** Since when a service is at work on one, in milliseconds. */
  startedAt?: number
}

/** How the next poster is drawn, below the cards to choose from. */
export function Controls({
  styleId,
  onStyle,
  onModels,
  onPrompt,
  onGenerate,
  isRead,
  hasCard,
  hasPoster,
  startedAt,
}: ControlsProps) {
  const styles = useStyles()
  const t = useText()
  // Called in both states, because a hook may not be skipped between renders; the result is shown
  // while busy.
  const percent = usePercent(startedAt)
  // Compared with undefined, so that a start time of 0 would count as busy too.
  const busy = startedAt !== undefined
  // Locks the styles and the two small buttons. The main button has a rule of its own: while busy
  // it can always be pressed, or nobody could cancel; when idle it needs both the choices read and
  // a card to draw from.
  const isFixed = busy || !isRead
  // While busy the percent stands beside the word for cancelling, such as "… · 42%", and hasPoster
  // plays no part. When idle, hasPoster decides between drawing again and drawing for the first
  // time.
  const title = busy
    ? `${t('share_calendar_ai_cancel')} · ${percent}%`
    : t(hasPoster ? 'share_calendar_ai_regenerate' : 'share_calendar_ai_generate')
  return (
    <View style={styles.controls}>
      <Strip contentContainerStyle={styles.styles} role="radiogroup">
        {POSTER_STYLES.map(({ id, titleKey }) => (
          <Press
            key={id}
            style={[styles.chip, id === styleId && styles.chosen]}
            onPress={() => onStyle(id)}
            disabled={isFixed}
            accessibilityRole="radio"
            aria-checked={id === styleId}
            testID={`ai-style-${id}`}
          >
            <Text style={styles.text}>{t(titleKey)}</Text>
          </Press>
        ))}
      </Strip>
      <View style={styles.buttons}>
        <View style={styles.pair}>
          <SmallButton
            icon="key-outline"
            title={t('share_calendar_ai_config')}
            onPress={onModels}
            disabled={isFixed}
            testID="ai-config"
          />
          <SmallButton
            icon="pencil-outline"
            title={t('share_calendar_ai_prompt')}
            onPress={onPrompt}
            disabled={isFixed}
            testID="ai-prompt"
          />
        </View>
        <Standing content={busy} style={styles.main}>
          <Press
            style={[styles.generate, busy && styles.cancel]}
            onPress={onGenerate}
            disabled={!busy && !(isRead && hasCard)}
            testID="ai-generate"
          >
            <Text style={[styles.generateText, busy && styles.text]}>{title}</Text>
          </Press>
        </Standing>
      </View>
    </View>
  )
}

interface SmallButtonProps {
  icon: IconName
  title: string
  onPress: () => void
  disabled: boolean
  testID: string
}

/**
 * Whatever is not the icon or the title goes on to Press, so a prop added to SmallButtonProps ends
 * up there unless it is taken out here.
 */
function SmallButton({ icon, title, ...press }: SmallButtonProps) {
  const styles = useStyles()
  return (
    <Press style={styles.small} {...press}>
      <Icon name={icon} size={18} color="#fff" />
      <Text style={[styles.text, styles.centred]}>{title}</Text>
    </Press>
  )
}

/**
 * The pair (420), the gap (8) and the main button (280) need 708, and the padding adds 32, so they
 * share a line from a width of 740 on. At 390 there are 358 inside: the main button wraps and
 * grows to 358, and the pair shrinks to the same. The radii of 22 and 24 are half of the least
 * heights of 44 and 48, which makes the ends of a one-line button round.
 */
const useStyles = createStyles(({ fonts }) => ({
  controls: { gap: 10, paddingTop: 10 },
  styles: { flexGrow: 1, gap: 8, paddingHorizontal: 16 },
  chip: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 22,
    backgroundColor: 'rgba(255,255,255,0.08)',
  },
  chosen: { borderColor: '#fff', backgroundColor: 'rgba(255,255,255,0.2)' },
  text: { ...fonts.subtitle, flexShrink: 1, color: '#fff' },
  centred: { textAlign: 'center' },
  // One line in wide windows, which may be low; elsewhere the last one has its own.
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: 10,
    columnGap: 8,
    paddingHorizontal: 16,
  },
  pair: { flexGrow: 1, flexShrink: 1, flexBasis: 420, flexDirection: 'row', gap: 8 },
  main: { flexGrow: 1, flexShrink: 1, flexBasis: 280 },
  // The longer text gets more room.
  small: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderRadius: 12,
    backgroundColor: 'rgba(255,255,255,0.08)',
  },
  generate: {
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: '#fff',
  },
  cancel: { backgroundColor: 'rgba(255,255,255,0.2)' },
  generateText: { ...fonts.title, fontWeight: '600', color: '#15192d' },
}))
