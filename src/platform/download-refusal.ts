/** The site answered a download with something else than the file. */
export class DownloadRefusal extends Error {
  override name = 'DownloadRefusal'

  constructor(readonly status: number) {
    super(`the download was answered ${status}`)
  }
}
