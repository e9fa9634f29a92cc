import { startDownload } from './start-download.web'

/** Browsers have no library of photos, but a folder of downloads. */
export const saveToLibrary = (path: string, name: string): Promise<void> =>
  startDownload(path, `${name}.jpg`, 'image/jpeg')
