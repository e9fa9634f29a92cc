/** `files` reads it by its path, which on Android does not tell its name. */
export interface PickedFile {
  path: string
  name: string
  /** Bytes; 0 when the system does not tell. */
  size: number
}
