interface Reply {
  by: string
  text: string
  /** Whom it answers, where that is not the first of the thread. */
  to?: string
}

interface Thread {
  by: string
  text: string
  replies?: Reply[]
}

export interface Note {
  by: string
  /** The work's number on the stand-in's shelf. */
  on: number
  /** Tenths of stars. Whoever gives none is still at it. */
  stars?: number
  /** How often the author has been through the work, if more than once. */
  times?: number
  /** How many days ago. */
  days: number
  /** A paragraph on each line; one such as "[lake 200]" is a photo of that scene and colour. */
  text: string
  likes?: number
  threads?: Thread[]
  topic?: string
  isPrivate?: true
}
