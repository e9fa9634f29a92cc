/*
 * Turns loosely typed rows from the server into notes and works whose fields have known types.
 * readServerFeed takes a note apart and hands its nested info to readWork, which also serves other
 * readers on its own. Values outside the known sets are dropped, and some empty fields are filled
 * from a related one.
 */
import { readRounds } from '@/db/entries'
import type { ItemType } from '@/types/item'
import type { LabelRef, NoteContent } from '@/types/record'
import type { MediaType } from '@/types/search'
import type { NotedWork, ServerFeed } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { countOf, decoded, jsonOf, membersOf, rowsOf } from './members'

/**
 * A lone value is read as a list of one, and names that come out empty are left out.
 */
const namesOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : [value]).map(textOf).filter(Boolean)

/**
 * The comparison is strict: 3 stays 3, but '3' or 9 leaves the type undefined.
 */
const TYPES: readonly ItemType[] = [1, 2, 3, 4, 5]
const MEDIA_TYPES: readonly MediaType[] = ['movie', 'tv']

/** What a note, a post or a ranking tells of a work. */
export const readWork = (info: Fields): NotedWork => ({
  did: textOf(info.did),
  title: textOf(info.title),
  subtitle: textOf(info.subtitle),
  type: TYPES.find((type) => type === info.type),
  mediaType: MEDIA_TYPES.find((type) => type === info.mediaType),
  origin: textOf(info.origin),
  image: textOf(info.image),
  customImage: textOf(info.customImage),
  author: namesOf(info.author),
  publisher: namesOf(info.publisher).join(' / '),
  pubdate: textOf(info.pubdate),
  desc: textOf(info.desc),
})

/**
 * Content that decodes to a string stays plain text; everything else is read as an object.
 */
function readContent(value: unknown): NoteContent {
  const content = decoded(value)
  return typeof content === 'string' ? content : membersOf(content)
}

const readLabel = ({ id, label, content }: Fields): LabelRef => ({
  id: textOf(id),
  label: textOf(label),
  content: textOf(content),
})

/** Reads a note from whichever of the server's lists. */
export function readServerFeed(value: unknown): ServerFeed {
  const note = membersOf(value)
  const info = readWork(membersOf(note.info))
  // With an empty updatedAt and a time of 'T' this is 'T', and feedTime below becomes 'T' too
  // unless the note has its own.
  const time = textOf(note.updatedAt) || textOf(note.time)
  return {
    id: textOf(note.id),
    item: textOf(note.item),
    title: textOf(note.title) || (info.title ?? ''),
    info,
    owner: textOf(note.owner),
    avatar: textOf(note.avatar),
    nickname: textOf(note.nickname),
    content: textOf(note.content),
    contentJSON: readContent(note.contentJSON),
    feedType: countOf(note.feedType),
    labelInfo: rowsOf(note.labelInfo)
      .map(readLabel)
      .filter(({ content }) => content !== ''),
    timeInfo: readRounds(jsonOf(note.timeInfo)),
    thumb: countOf(note.thumb, -1),
    influence: countOf(note.influence),
    likes_count: countOf(note.likes_count),
    comments_count: countOf(note.comments_count),
    recommend_count: countOf(note.recommend_count),
    isLiked: note.isLiked === true,
    time,
    feedTime: textOf(note.feedTime) || time,
  }
}
