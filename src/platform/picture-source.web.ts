import { files } from './files'
import type { PictureSource } from './picture-source'

/** Said by a server that keeps the page from the internet. */
const allByRelay = document.querySelector('meta[name="nomra-pictures"][content="relay"]') !== null

export const isOutside = (uri: string): boolean =>
  /^https?:/.test(uri) && !uri.startsWith(`${window.location.origin}/`)

/** The same picture as the relay fetches it. */
export function relayed(
  uri: string,
  headers: Record<string, string> | undefined,
  relay: string,
): string {
  const query = new URLSearchParams({ url: uri, referer: headers?.Referer ?? '' })
  return `${relay}/image?${query}`
}

/** A page cannot choose the headers of its pictures, so the relay of the app's server asks. */
export function pictureSource(
  uri: string,
  headers: Record<string, string> | undefined,
  relay: string,
): PictureSource {
  if (!headers && !(allByRelay && isOutside(uri))) return { uri }
  return { uri: relayed(uri, headers, relay), byRelay: true }
}

/** It holds the picture until it is dropped, or as long as the page lasts. */
export const pictureInFile = async (path: string): Promise<string> =>
  URL.createObjectURL(new Blob([await files.readBytes(path)]))

export const dropPictureAddress = (address: string): void => URL.revokeObjectURL(address)
