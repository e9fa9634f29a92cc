/** A refusal that callers tell apart by its code: 401 nobody is signed in, 201 it exists already. */
export class StoreError extends Error {
  constructor(
    readonly code: 201 | 401,
    readonly error: string,
  ) {
    super(error)
  }
}
