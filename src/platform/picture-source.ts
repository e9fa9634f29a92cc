export interface PictureSource {
  uri: string
  headers?: Record<string, string>
}

/** How to ask for a picture; some hosts answer only requests with certain headers. */
export const pictureSource = (
  uri: string,
  headers: Record<string, string> | undefined,
  _relay: string,
): PictureSource => ({ uri, headers })

/** The address by which a picture among the app's own files is shown. */
export const pictureInFile = async (path: string): Promise<string> => path
