import type { Page } from '@playwright/test'

/** From now on nothing more can be written in this browser, until the page is loaded anew. */
export async function fillDevice(app: Page): Promise<void> {
  const devtools = await app.context().newCDPSession(app)
  const { origin } = new URL(app.url())
  await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 })
  // Without a profile the browser keeps this storage in its memory, for which it knows no limit.
  await app.evaluate(() => {
    const { put } = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = function (...entry) {
      const request = put.apply(this, entry)
      const value = new DOMException('There is no room left.', 'QuotaExceededError')
      Object.defineProperty(this.transaction, 'error', { value })
      this.transaction.abort()
      return request
    }
  })
}
