import { StyleSheet, View } from 'react-native'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import type { TicketTextPalette } from './ticket-looks'

/** The cut edge of the paper: seen where the stub and the page have nearly the same colour. */
const RIMS: Record<TicketTextPalette['mode'], string> = {
  preset: 'rgba(0,0,0,0.14)',
  light: 'rgba(0,0,0,0.2)',
  dark: 'rgba(255,255,255,0.24)',
  cover: 'rgba(255,255,255,0.24)',
}

const DASHES = Array.from({ length: 10 }, (_, i) => i)

/** Where the stub was torn off: dashes between two notches, and the edge around it all. */
export function TicketTear({ mode }: Pick<TicketTextPalette, 'mode'>) {
  const styles = useStyles()
  const rim = { borderColor: RIMS[mode] }
  return (
    <>
      <View style={[styles.edge, rim]} pointerEvents="none" />
      <View style={styles.tear} pointerEvents="none" aria-hidden>
        <View style={[styles.notch, rim]} />
        {DASHES.map((dash) => (
          <View key={dash} style={[styles.dash, rim]} />
        ))}
        <View style={[styles.notch, rim]} />
      </View>
    </>
  )
}

const LINE = StyleSheet.hairlineWidth

const useStyles = createStyles(({ colors }) => ({
  edge: { ...StyleSheet.absoluteFill, borderRadius: scale(16), borderWidth: LINE },
  tear: {
    width: scale(16),
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginLeft: scale(-6),
    marginVertical: scale(-8),
  },
  notch: {
    width: scale(16),
    height: scale(16),
    borderRadius: scale(8),
    borderWidth: LINE,
    backgroundColor: colors.background,
  },
  dash: {
    width: scale(1) + LINE,
    height: scale(10),
    borderRightWidth: LINE,
    backgroundColor: colors.background,
  },
}))
