/** The file cannot be drawn; anything else that fails with a picture says nothing about it. */
export class NoPicture extends Error {
  constructor(cause: unknown) {
    super('the file is no picture', { cause })
  }
}
