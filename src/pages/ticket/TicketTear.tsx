import { StyleSheet, View } from 'react-native'
import { Line, Svg } from 'react-native-svg'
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

const DASHES = 10
/** Of a dash, in shares of the way from one to the next. */
const DASH = 0.7
const dashed = { y1: 0, y2: DASHES, strokeDasharray: [DASH, 1 - DASH] }

/** Where the stub was torn off: dashes between two notches, and the edge around it all. */
export function TicketTear({ mode }: Pick<TicketTextPalette, 'mode'>) {
  const styles = useStyles()
  const { backgroundColor: ground } = styles.notch
  const rim = { borderColor: RIMS[mode] }
  return (
    <>
      <View style={[styles.edge, rim]} pointerEvents="none" />
      <View style={styles.tear} pointerEvents="none" aria-hidden>
        <View style={[styles.notch, rim]} />
        <Svg
          width={WIDTH}
          style={styles.dashes}
          viewBox={`0 0 ${WIDTH} ${DASHES - 1 + DASH}`}
          preserveAspectRatio="none"
        >
          <Line x1={CUT / 2} x2={CUT / 2} {...dashed} stroke={ground} strokeWidth={CUT} />
          <Line x1={RIM} x2={RIM} {...dashed} stroke={rim.borderColor} strokeWidth={LINE} />
        </Svg>
        <View style={[styles.notch, rim]} />
      </View>
    </>
  )
}

const LINE = StyleSheet.hairlineWidth
const CUT = 1.5
const WIDTH = CUT + LINE
const RIM = CUT + LINE / 2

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
  dashes: { flex: 1, marginVertical: scale(5) },
}))
