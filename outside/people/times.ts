import type { Dice } from './dice.js'

export const HOUR = 60 * 60_000
export const DAY = 24 * HOUR
const CHINA = 8 * HOUR

/** Hardly anybody writes at four in the morning. */
export function awake(time: number): number {
  const hour = ((time + CHINA) % DAY) / HOUR
  return hour > 1 && hour < 8 ? time - 8 * HOUR : time
}

/** So many days ago, at some time of the day; a part of a day is meant exactly. */
export const daysAgo = (days: number, now: number, dice: Dice): number =>
  Math.floor(days < 1 ? now - days * DAY : awake(now - (days + dice.roll() * 0.9) * DAY))
