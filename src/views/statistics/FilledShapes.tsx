import { useId } from 'react'
import { Defs, LinearGradient, Path, Stop } from 'react-native-svg'
import type { Fill } from './fills'

interface FilledShapesProps {
  fills: readonly Fill[]
  /** Where gradients end, in widths and heights of a shape. */
  gradientEnd: { x: number; y: number }
}

/** The shapes of a drawing, each in its colour or gradient. */
export function FilledShapes({ fills, gradientEnd }: FilledShapesProps) {
  const id = useId()
  return (
    <>
      <Defs>
        {fills.map(
          ({ colors }, look) =>
            colors.length > 1 && (
              <LinearGradient
                key={look}
                id={`${id}-${look}`}
                x1={0}
                y1={0}
                x2={gradientEnd.x}
                y2={gradientEnd.y}
              >
                {colors.map((color, i) => (
                  <Stop key={i} offset={i / (colors.length - 1)} stopColor={color} />
                ))}
              </LinearGradient>
            ),
        )}
      </Defs>
      {fills.map(({ colors, paths }, look) =>
        paths.map((path) => (
          <Path key={path} d={path} fill={colors.length > 1 ? `url(#${id}-${look})` : colors[0]} />
        )),
      )}
    </>
  )
}
