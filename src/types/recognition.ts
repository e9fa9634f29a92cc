/** A line of text in a picture, with its place in the picture's own pixels. */
export interface TextBlock {
  words: string
  location: { left: number; top: number; width: number; height: number }
}

/** What the server has read off a cinema ticket; any member may be missing. */
export interface MovieTicketRecognition {
  filmName?: string
  cinema?: string
  hall?: string
  price?: number | string
  /** Only used together. */
  row?: string
  seat?: string
  movieType?: string
  movieLanguage?: string
  time?: string
}
