/** SVG path data; with half of its side as the radius a square is a circle. */
export function roundedBox(
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
): string {
  const arc = (dx: number, dy: number) => `a${radius} ${radius} 0 0 1 ${dx} ${dy}`
  const [across, down] = [width - 2 * radius, height - 2 * radius]
  return [
    `M${x + radius} ${y}h${across}${arc(radius, radius)}v${down}${arc(-radius, radius)}`,
    `h${-across}${arc(-radius, -radius)}v${-down}${arc(radius, -radius)}z`,
  ].join('')
}
