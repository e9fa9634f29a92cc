import { startDownload } from './start-download.web'

/** Browsers have no library of photos, but a folder of downloads. */
export function saveToLibrary(path: string, name: string): Promise<void> {
  const [, kind = 'jpg'] = /\.(png|webp)$/.exec(path) ?? []
  return startDownload(path, `${name}.${kind}`, kind === 'jpg' ? 'image/jpeg' : `image/${kind}`)
}
