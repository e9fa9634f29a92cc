/** An archive that needs a password which is not there. */
export class ProtectedArchive extends Error {
  constructor() {
    super('the archive is protected')
  }
}
