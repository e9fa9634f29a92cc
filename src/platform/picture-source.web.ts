import type { PictureSource } from './picture-source'

/** A page cannot choose the headers of its pictures, so the relay of the app's server asks. */
export function pictureSource(
  uri: string,
  headers: Record<string, string>,
  relay: string,
): PictureSource {
  const query = new URLSearchParams({ url: uri, referer: headers.Referer ?? '' })
  return { uri: `${relay}/image?${query}` }
}
