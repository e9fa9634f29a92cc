import type { DriveEntry } from '@/platform/cloud-drive'
import { escapePattern } from '@/utils/text'

/** The files of a folder by the number of their episode. */
export type EpisodeFiles = ReadonlyMap<number, DriveEntry>

const isDigit = (sign = ''): boolean => /^[0-9]$/.test(sign)

/**
 * Finds the names that differ from this one in their number only. What differs last between two names
 * of one season is the number of the episode.
 */
function patternOf(name: string, linked: string): RegExp | null {
  let place = name.length - 1
  while (place >= 0 && name[place] === linked[place]) place -= 1
  if (!isDigit(name[place]) || !isDigit(linked[place])) return null
  const start = [place, place - 1].find((i) => !isDigit(name[i - 1]))
  const end = [place, place + 1].find((i) => !isDigit(name[i + 1]))
  if (start === undefined || end === undefined) return null
  const [before, after] = [name.slice(0, start), name.slice(end + 1)]
  return new RegExp(`${escapePattern(before)}([0-9]+)${escapePattern(after)}`)
}

function byPattern(files: readonly DriveEntry[], pattern: RegExp): EpisodeFiles {
  const found = new Map<number, DriveEntry>()
  for (const file of files) {
    const [, digits] = pattern.exec(file.name) ?? []
    if (digits) found.set(Number(digits), file)
  }
  return found
}

const MOST_SCANNED = 99

/** Each number goes to the first name that has it anywhere, also after a zero. */
function byNumber(files: readonly DriveEntry[]): EpisodeFiles {
  const named = files.map((file) => ({ file, parts: file.name.split('.').slice(0, -1) }))
  const found = new Map<number, DriveEntry>()
  for (let number = 1; number <= MOST_SCANNED; number += 1) {
    const pattern = new RegExp(`(?:^|[^1-9])${number}(?![0-9])`)
    const first = named.find(({ parts }) => parts.some((part) => pattern.test(part)))
    if (first) found.set(number, first.file)
  }
  return found
}

/** Which video is which episode, told by the names alone; `linked` is that of one of them. */
export function matchEpisodes(entries: readonly DriveEntry[], linked: string): EpisodeFiles {
  const videos = entries.filter(
    ({ type, category }) => type !== 'folder' && (!category || category === 'video'),
  )
  for (const { name } of videos) {
    const pattern = patternOf(name, linked)
    if (pattern) return byPattern(videos, pattern)
  }
  return byNumber(videos)
}
