interface PictureTurn {
  /** Whether the picture may load. */
  begun: boolean
  /** To be called once it is there, or has failed. */
  end: (loaded: boolean) => void
}

const AT_ONCE: PictureTurn = { begun: true, end: () => {} }

/** Phones ask for any number of pictures at once. */
export const usePictureTurn = (_address: string, _attempt: number): PictureTurn => AT_ONCE
