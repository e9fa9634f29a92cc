import { overHttps } from './over-https'

export interface PictureSource {
  uri: string
  headers?: Record<string, string>
  /** A browser gets it over one of its few connections to the app's server. */
  byRelay?: boolean
}

/** How to ask for a picture; some hosts answer only requests with certain headers. */
export const pictureSource = (
  uri: string,
  headers: Record<string, string> | undefined,
  _relay: string,
): PictureSource => ({ uri: overHttps(uri), headers })

/** The address by which a picture among the app's own files is shown. */
export const pictureInFile = async (path: string): Promise<string> =>
  path.startsWith('/') ? `file://${path}` : path

/** Takes back the address of a picture that is gone. */
export const dropPictureAddress = (_address: string): void => {}
