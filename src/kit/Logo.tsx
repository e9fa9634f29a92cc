import { useId } from 'react'
import { Defs, G, LinearGradient, Path, Rect, Stop, Svg } from 'react-native-svg'

/** The app's mark: three books on a shelf that make an N. */
export function Logo({ size = 96 }: { size?: number }) {
  const id = useId()
  return (
    <Svg width={size} height={size} viewBox="0 0 100 100" aria-hidden>
      <Defs>
        <LinearGradient id={id} x1={0.33} y1={0} x2={0.67} y2={1}>
          <Stop offset={0} stopColor="#4C71A6" />
          <Stop offset={1} stopColor="#34507A" />
        </LinearGradient>
      </Defs>
      <Rect width={100} height={100} rx={22} fill={`url(#${id})`} />
      <G fill="#fff">
        <Rect x={22} y={20} width={15} height={56} rx={3} />
        <Rect x={63} y={20} width={15} height={56} rx={3} />
        <Rect x={18} y={80} width={64} height={4} rx={2} />
      </G>
      <Path
        d="M36 23.5 48.5 20 65 72.5 52.5 76Z"
        fill="#F2B84B"
        stroke="#F2B84B"
        strokeWidth={3}
        strokeLinejoin="round"
      />
    </Svg>
  )
}
