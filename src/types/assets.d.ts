/**
 * Lets TypeScript accept imports of pictures, pages and films as references to assets, not their
 * contents.
 */
declare module '*.png' {
  import type { ImageRequireSource } from 'react-native'

  const picture: ImageRequireSource
  export default picture
}

declare module '*.html' {
  /** How the device finds the file. */
  const page: string | number
  export default page
}

declare module '*.webm' {
  const film: number
  export default film
}
