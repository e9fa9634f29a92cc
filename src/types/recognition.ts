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

/** A review at WeRead, with its book as the catalogue knows it. */
export interface WxReadReviewInfo {
  item: {
    did: string
    type: 1
    title: string
    subtitle: string
    publisher: string
    author: string[]
    translator: string
    pubdate: string
    /** The cover's bare file name, and its whole address. */
    image: string
    pic: string
    /** When the book was looked up, as ISO text. */
    stime: string
  }
  feed: {
    nickname: string
    content: string
    /** The passage that the review is about; often empty. */
    quote: string
    /** Milliseconds; 0 when unknown. */
    stime: number
  }
}
