/** A canvas to draw a picture on. */
export function newCanvas(
  width: number,
  height: number,
  onWhite: boolean,
  settings?: CanvasRenderingContext2DSettings,
) {
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d', settings)
  if (!context) throw new Error('the browser does not draw')
  if (onWhite) {
    // JPEG knows no transparency, which would turn black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, width, height)
  }
  context.imageSmoothingQuality = 'high'
  return { canvas, context }
}
