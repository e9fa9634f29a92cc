import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { Icon } from '@/kit/icons/Icon'
import { Press, type PressProps } from '@/kit/Press'
import { createStyles, useTheme } from '@/theme/styles'
import { normalizeHexColor } from '@/utils/colors'
import { getRelativeLuminance } from '@/utils/contrast'
import { getItemThumbImage } from '@/utils/images'
import { BlurredPicture } from '@/views/BlurredPicture'
import { TicketColorPickerDialog } from './TicketColorPickerDialog'
import type { TicketForm } from './ticket-form'
import { bgColors, DEFAULT_BG_COLOR, isPresetColor } from './ticket-looks'

type Ground = Pick<TicketForm, 'bgColor' | 'bgType'>

interface Props extends Ground, Pick<TicketForm, 'film'> {
  onChange: (ground: Partial<Ground>) => void
  accessibilityLabel: string
}

const RAINBOW = ['#FF3B30', '#FFCC00', '#34C759', '#007AFF', '#AF52DE']

/** On what the stub is printed: the film's cover, one of five colours, or a colour of one's own. */
export function GroundPicker({ film, bgColor, bgType, onChange, accessibilityLabel }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const [mixing, setMixing] = useState(false)
  const cover = film ? getItemThumbImage(film) : ''
  const color = normalizeHexColor(bgColor) ?? DEFAULT_BG_COLOR
  const isOwn = bgType === 'color' && !isPresetColor(color)
  const choose = (chosen: string) => onChange({ bgType: 'color', bgColor: chosen })
  return (
    <View
      style={styles.grounds}
      accessibilityRole="radiogroup"
      accessibilityLabel={accessibilityLabel}
    >
      <Circle
        chosen={bgType === 'cover'}
        onPress={() => onChange({ bgType: 'cover' })}
        accessibilityLabel={t('ticket_ground_cover')}
        testID="ticket-ground-cover"
      >
        {cover !== '' && (
          <>
            <BlurredPicture uri={cover} radius={8} />
            <View style={[StyleSheet.absoluteFill, styles.veil]} />
          </>
        )}
        <Icon name="blur" size={18} style={ABOVE} color={cover ? '#fff' : colors.quietText} />
      </Circle>
      {bgColors.map((preset) => (
        <Circle
          key={preset}
          color={preset}
          chosen={bgType === 'color' && preset === color}
          onPress={() => choose(preset)}
          accessibilityLabel={t('ticket_ground_color', { color: preset })}
          testID={`ticket-ground-${preset.slice(1)}`}
        />
      ))}
      <Circle
        chosen={isOwn}
        onPress={() => setMixing(true)}
        accessibilityLabel={t('ticket_ground_custom')}
        testID="ticket-ground-custom"
      >
        <Gradient
          colors={isOwn ? [color, color] : RAINBOW}
          towards="diagonal"
          style={StyleSheet.absoluteFill}
        />
        {!isOwn && <View style={[StyleSheet.absoluteFill, styles.veil]} />}
        <Icon
          name="palette"
          size={18}
          style={ABOVE}
          color={isOwn && getRelativeLuminance(color) >= 0.4 ? '#111111' : '#fff'}
        />
      </Circle>
      <TicketColorPickerDialog
        visible={mixing}
        initialColor={color}
        onCancel={() => setMixing(false)}
        onConfirm={(mixed) => {
          setMixing(false)
          choose(mixed)
        }}
      />
    </View>
  )
}

/** Over what fills the circle. */
const ABOVE = { position: 'relative' } as const

interface CircleProps extends PressProps {
  chosen: boolean
  /** Those that show something else have none. */
  color?: string
}

function Circle({ chosen, color, children, ...props }: CircleProps) {
  const styles = useStyles()
  const { colors, dark } = useTheme()
  const ring = chosen ? (dark ? '#fff' : colors.brand) : (color ?? colors.entryLine)
  return (
    <Press
      {...props}
      style={[styles.ring, { borderColor: ring, backgroundColor: color }]}
      hitSlop={6}
      accessibilityRole="radio"
      aria-checked={chosen}
    >
      <View style={[styles.disc, color !== undefined && { backgroundColor: color }]}>
        {children}
      </View>
    </Press>
  )
}

const SIZE = 32
const RING = 2

const useStyles = createStyles(({ colors }) => ({
  grounds: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 12, paddingVertical: 10 },
  ring: { width: SIZE, height: SIZE, borderRadius: SIZE / 2, borderWidth: RING },
  disc: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SIZE / 2,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
  veil: { backgroundColor: 'rgba(0,0,0,0.24)' },
}))
