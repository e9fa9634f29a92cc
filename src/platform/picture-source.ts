export interface PictureSource {
  uri: string
  headers?: Record<string, string>
}

/** How to ask for a picture whose host answers only requests with these headers. */
export const pictureSource = (
  uri: string,
  headers: Record<string, string>,
  _relay: string,
): PictureSource => ({ uri, headers })
