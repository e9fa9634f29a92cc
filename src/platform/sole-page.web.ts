import { filesAreFree } from './sqlite.web'

const LOCK = 'nomra-record'
const PARKED = 'nomra-parked'

/**
 * Only one page of a browser can have the record open. The newest takes it over; the one before
 * starts again and answers false until its user calls the record back.
 */
export async function claimRecord(): Promise<boolean> {
  if (sessionStorage.getItem(PARKED)) return false
  if (!navigator.locks) return true
  const { held = [] } = await navigator.locks.query()
  await new Promise<void>((resolve) => {
    const hold = () => {
      resolve()
      return new Promise<void>(() => {})
    }
    navigator.locks.request(LOCK, { steal: true }, hold).catch(() => {
      sessionStorage.setItem(PARKED, 'yes')
      window.location.reload()
    })
  })
  // On a slow connection the page before takes a while to start again.
  if (held.some(({ name }) => name === LOCK)) await filesAreFree()
  // Meanwhile the next page may have come.
  return !sessionStorage.getItem(PARKED)
}

export function takeOver(): void {
  sessionStorage.removeItem(PARKED)
  window.location.reload()
}
