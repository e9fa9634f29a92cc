import type { NoteContent } from '@/types/record'

const PHOTOS = 3
const PICTURE = /<img\b[^>]{0,2000}?\bsrc\s*=\s*(?:"([^"]*)"|'([^']*)')/gi

/** The first pictures of a note; those of the oldest notes are not found. */
export function notePhotos(content: NoteContent): string[] {
  if (typeof content !== 'string') return []
  const photos: string[] = []
  for (const [, quoted = '', single = ''] of content.matchAll(PICTURE)) {
    const address = (quoted || single).replaceAll('&amp;', '&')
    if (/^https?:\/\//i.test(address)) photos.push(address)
    if (photos.length === PHOTOS) break
  }
  return photos
}
