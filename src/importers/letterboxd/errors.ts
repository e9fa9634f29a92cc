/** The feed could not be read. */
export class LetterboxdRequestError extends Error {
  override name = 'LetterboxdRequestError'

  constructor(
    message: string,
    readonly code: 'NOT_FOUND' | 'FORBIDDEN' | 'RATE_LIMITED' | 'HTTP' | 'TIMEOUT' | 'NETWORK',
    readonly status?: number,
  ) {
    super(message)
  }
}

/** The chosen file is no export archive. */
export class LetterboxdImportError extends Error {
  override name = 'LetterboxdImportError'
}
