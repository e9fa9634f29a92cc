export interface Shape {
  /** Several make a gradient. */
  colors: string[]
  /** SVG path data. */
  path: string
}

/** Shapes that look alike. */
export interface Fill {
  colors: string[]
  paths: string[]
}

/**
 * Those of one colour are a single path, as hundreds of shapes are slow; a gradient spans its whole
 * path, so each shape with one is a path of its own.
 */
export function groupShapes(shapes: readonly Shape[]): Fill[] {
  const fills = new Map<string, Fill>()
  for (const { colors, path } of shapes) {
    const key = colors.join()
    const fill = fills.get(key) ?? { colors, paths: [] }
    fills.set(key, fill)
    fill.paths.push(path)
  }
  return [...fills.values()].map(({ colors, paths }) => ({
    colors,
    paths: colors.length > 1 ? paths : [paths.join('')],
  }))
}
