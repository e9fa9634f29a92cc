/*
 * Draws one import service as a pressable row with icon, title, status and a subtitle of up to two
 * lines. It keeps no state of its own; the caller passes in the texts and whether the importer
 * runs. A run changes the look: a spinner appears, the status reads syncing, and the colour turns
 * to the brand's.
 */
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import type { Service } from '@/importers/due'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { PlatformIcon } from './kit/PlatformIcon'

interface Props {
  service: Service
  title: TextKey
  /** What the engine does, or how things stand. */
  subtitle: string
  /**
   * Shown only while nothing runs; the syncing text takes its place during a run.
   */
  status: TextKey
  running: boolean
  onPress: () => void
}

/** One of the services in the hub. */
export function PlatformRow({ service, title, subtitle, status, running, onPress }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Spinner, status and subtitle share this colour, so they change together.
  const color = running ? colors.brandText : colors.quietText
  return (
    <Press style={styles.row} onPress={onPress} testID={`deliver-${service}`}>
      <PlatformIcon service={service} />
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text style={styles.title} numberOfLines={1}>
            {t(title)}
          </Text>
          {running && <Spinner size={16} color={color} />}
          <Text style={[styles.status, { color }]}>
            {t(running ? 'sync_status_syncing' : status)}
          </Text>
          <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
        </View>
        <Text style={[styles.subtitle, { color }]} numberOfLines={2}>
          {subtitle}
        </Text>
      </View>
    </Press>
  )
}

/**
 * The title takes the free width, which keeps status and chevron at the end of the line. Tabular
 * figures are equally wide, so a changing count does not make the subtitle shift.
 */
const useStyles = createStyles(({ fonts }) => ({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  texts: { flex: 1, gap: 2 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1 },
  subtitle: { ...fonts.body, fontVariant: ['tabular-nums'] },
  status: fonts.subtitle,
}))
