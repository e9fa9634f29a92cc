import type { Page } from '@playwright/test'

/**
 * First the record goes from the engine's log into its file, as it does from time to time; then the
 * second half of that is overwritten. Only threads may do it, so this is the script of one.
 */
const DAMAGE = `(async () => {
  const START = 4096 // Before it the engine notes the name of a file.
  const PAGE = 16384
  const storage = await navigator.storage.getDirectory()
  const folder = await storage.getDirectoryHandle('expo-sqlite')
  const wait = () => new Promise((resolve) => setTimeout(resolve, 50))
  const files = {}
  for await (const entry of folder.values()) {
    let file
    while (!file) file = await entry.createSyncAccessHandle().catch(wait)
    const name = new Uint8Array(512)
    file.read(name, { at: 0 })
    files[new TextDecoder().decode(name).split('\\0')[0]] = file
  }
  const record = files['/NmData.db']
  const log = files['/NmData.db-wal']
  const entries = new DataView(new ArrayBuffer(log.getSize() - START))
  log.read(entries, { at: START })
  // Each begins with the number of a page and ends with the page.
  for (let at = 32; at < entries.byteLength; at += 24 + PAGE) {
    const page = new Uint8Array(entries.buffer, at + 24, PAGE)
    record.write(page, { at: START + (entries.getUint32(at) - 1) * PAGE })
  }
  log.truncate(START)
  const half = Math.ceil(record.getSize() / 2)
  record.write(new Uint8Array(half).fill(7), { at: record.getSize() - half })
  for (const file of Object.values(files)) file.close()
  postMessage('done')
})()`

/** Leaves the app and damages the record that it kept in this browser. */
export async function damageRecord(app: Page): Promise<void> {
  await app.goto('/favicon.ico')
  await app.evaluate(
    (code) =>
      new Promise((resolve) => {
        const thread = new Worker(URL.createObjectURL(new Blob([code])))
        thread.onmessage = resolve
      }),
    DAMAGE,
  )
}
