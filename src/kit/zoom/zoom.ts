import { clamp } from '@/utils/numbers'

export interface Size {
  width: number
  height: number
}

export const MAX_ZOOM = 4
export const TAP_ZOOM = 2.5

/** Share of the width past which a released page turns, and the speed that turns it anyway. */
const TURN_SHARE = 0.3
const TURN_SPEED = 500
const CLOSE_DISTANCE = 110
const CLOSE_SPEED = 900

/** Where the view goes for an arrow key: across and down. */
export const ARROWS: Record<string, [across: number, down: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** How large a picture is when it just fits into its window. */
export function fitted(picture: Size, window: Size): Size {
  'worklet'
  if (!picture.width || !picture.height) return window
  const factor = Math.min(window.width / picture.width, window.height / picture.height)
  return { width: picture.width * factor, height: picture.height * factor }
}

/** How far a zoomed picture can be moved to each side before its edge shows. */
export const reach = (side: number, window: number, zoom: number): number => {
  'worklet'
  return Math.max(0, (side * zoom - window) / 2)
}

/** Where a picture lies after a zoom that keeps the point under the fingers in its place. */
export function zoomedPlace(place: number, focus: number, from: number, to: number): number {
  'worklet'
  return focus - ((focus - place) * to) / from
}

/** The page on which the strip comes to rest after a finger moved it by a part of a page. */
export function restingPage(from: number, moved: number, speed: number, count: number): number {
  'worklet'
  const turned = Math.abs(moved) > TURN_SHARE || (Math.abs(speed) > TURN_SPEED && moved * speed < 0)
  return clamp(turned ? from + Math.sign(moved) : from, 0, count - 1)
}

/** Past the first and the last page the strip follows the finger only a little. */
export function beyondEnds(page: number, count: number): number {
  'worklet'
  const within = clamp(page, 0, count - 1)
  return within + (page - within) / 3
}

/** Whether a photo that was drawn down and let go closes the preview. */
export function closesPreview(distance: number, speed: number): boolean {
  'worklet'
  return distance > CLOSE_DISTANCE || (distance > 20 && speed > CLOSE_SPEED)
}

/** How large a picture is when it just covers a frame. */
export function covering(picture: Size, frame: Size): Size {
  'worklet'
  if (!picture.width || !picture.height) return frame
  const factor = Math.max(frame.width / picture.width, frame.height / picture.height)
  return { width: picture.width * factor, height: picture.height * factor }
}

/** The part of a zoomed and moved picture that its frame shows, in shares of the picture. */
export function shownPart(picture: Size, frame: Size, zoom: number, x: number, y: number) {
  const width = frame.width / (picture.width * zoom)
  const height = frame.height / (picture.height * zoom)
  return {
    x: (1 - width) / 2 - x / (picture.width * zoom),
    y: (1 - height) / 2 - y / (picture.height * zoom),
    width,
    height,
  }
}
