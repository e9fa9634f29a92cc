import { View } from 'react-native'
import { Circle, Line, Path, Svg } from 'react-native-svg'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'

const HOLE = 5
const HOLE_INSET = 3.5
const HOLE_ROOM = 8.5
const NOTCH = 6
const DASH = 2.5
const DASH_HEIGHT = 1.5
const DASH_ROOM = 5.5
const DASH_INSET = scale(5)
/** How far notches reach out: half the way to the next ticket. */
const REACH = 2.5
/** The cut paper around a hole. */
const RIM = 0.5

/** A round end makes a dot of a dash without length; some platforms leave out one of exactly none. */
const DOT = 0.01

interface PerforationProps {
  /** Of the ticket. */
  length: number
  /** Of what lies behind the ticket. The holes reach out of it and cut its shadow as well. */
  canvasColor: string
  rimColor: string
  edge: 'top' | 'bottom'
}

/** Half holes along an edge, where the ticket was torn from the next. */
export function TicketPerforation({ length, canvasColor, rimColor, edge }: PerforationProps) {
  const styles = useStyles()
  const count = Math.max(4, Math.floor((length - HOLE_INSET) / HOLE_ROOM))
  const first = HOLE_INSET + HOLE / 2
  const step = (length - 2 * first) / (count - 1)
  const height = HOLE + 2 * RIM
  const middle = height / 2
  const radius = (HOLE + RIM) / 2
  const turn = edge === 'top' ? 0 : 1
  const rims = Array.from(
    { length: count },
    (_, hole) =>
      `M${first + hole * step - radius} ${middle}a${radius} ${radius} 0 0 ${turn} ${2 * radius} 0`,
  )
  return (
    <View style={[styles.edge, { [edge]: -middle }]} pointerEvents="none" aria-hidden>
      <Svg width={length} height={height}>
        <Line
          x1={first}
          // Rounding shall not cost the last one.
          x2={length - first + 0.1}
          y1={middle}
          y2={middle}
          stroke={canvasColor}
          strokeWidth={HOLE}
          strokeLinecap="round"
          strokeDasharray={[DOT, step - DOT]}
        />
        <Path d={rims.join('')} fill="none" stroke={rimColor} strokeWidth={RIM} />
      </Svg>
    </View>
  )
}

interface TearLineProps {
  /** Of the ticket. */
  width: number
  dotColor: string
  canvasColor: string
}

/** Where the stub is torn off: a dashed line between two notches. */
export function TicketTearLine({ width, dotColor, canvasColor }: TearLineProps) {
  const styles = useStyles()
  const count = Math.max(5, Math.floor((width - 6) / DASH_ROOM))
  const step = (width - 2 * DASH_INSET - DASH) / (count - 1)
  const height = NOTCH + 2 * RIM
  const end = DASH_HEIGHT / 2
  const stroke = DASH - DASH_HEIGHT
  const radius = (NOTCH + RIM) / 2
  const right = REACH + width
  const rim = (x: number, turn: number) =>
    `M${x} ${height / 2 - radius}a${radius} ${radius} 0 0 ${turn} 0 ${2 * radius}`
  return (
    <View style={styles.tear} aria-hidden>
      <Svg width={right + REACH} height={height} style={styles.notches}>
        {[REACH, right].map((x) => (
          <Circle key={x} cx={x} cy={height / 2} r={NOTCH / 2} fill={canvasColor} />
        ))}
        <Path d={rim(REACH, 1) + rim(right, 0)} fill="none" stroke={dotColor} strokeWidth={RIM} />
        <Line
          x1={REACH + DASH_INSET + end}
          x2={right - DASH_INSET - end}
          y1={height / 2}
          y2={height / 2}
          stroke={dotColor}
          strokeWidth={DASH_HEIGHT}
          strokeLinecap="round"
          strokeDasharray={[stroke, step - stroke]}
        />
      </Svg>
    </View>
  )
}

const useStyles = createStyles(() => ({
  edge: { position: 'absolute', left: 0 },
  tear: { height: scale(7), justifyContent: 'center' },
  // They are higher than the line.
  notches: { flexShrink: 0, marginLeft: -REACH },
}))
