import { G, Path, Svg } from 'react-native-svg'
import paths from '@/constants/icon-paths.json'
import { clamp } from '@/utils/numbers'

const PLACES = [1, 2, 3, 4, 5]

interface StarsProps {
  /** 0 to 5, with halves. */
  rating: number
  /** Of one star, and between two of them, in points. */
  size: number
  gap: number
  color: string
}

const starAt = (place: number, rating: number): string =>
  paths[rating >= place ? 'star' : rating >= place - 0.5 ? 'star-half-full' : 'star-outline']

/** Five stars as one drawing: a month has hundreds of them. */
export function Stars({ rating, size, gap, color }: StarsProps) {
  const stars = clamp(rating || 0, 0, PLACES.length)
  const width = PLACES.length * size + (PLACES.length - 1) * gap
  const step = ((size + gap) / size) * 24
  return (
    <Svg width={width} height={size} viewBox={`0 0 ${(width / size) * 24} 24`} aria-hidden>
      {PLACES.map((place) => (
        <G key={place} transform={`translate(${(place - 1) * step} 0)`}>
          <Path d={starAt(place, stars)} fill={color} />
        </G>
      ))}
    </Svg>
  )
}
