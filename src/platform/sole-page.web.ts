import { filesAreFree } from './sqlite.web'

const LOCK = 'nomra-record'
const PARKED = 'nomra-parked'

const takeLock = (): Promise<void> =>
  new Promise((resolve) => {
    const hold = () => {
      resolve()
      return new Promise<void>(() => {})
    }
    navigator.locks.request(LOCK, { steal: true }, hold).catch(() => {
      sessionStorage.setItem(PARKED, 'yes')
      window.location.reload()
    })
  })

let claimed = false

/**
 * Only one page of a browser can have the record open. The newest takes it over; the one before
 * starts again and answers false until its user calls the record back.
 */
export async function claimRecord(): Promise<boolean> {
  if (sessionStorage.getItem(PARKED)) return false
  if (claimed) {
    // The code that has the record was edited and runs anew: it would take the record from itself.
    window.location.reload()
    return new Promise<never>(() => {})
  }
  claimed = true
  if (navigator.locks) await takeLock()
  // The page before may take a while to start again, and one that is gone may still end its writing.
  await filesAreFree()
  // Meanwhile the next page may have come.
  return !sessionStorage.getItem(PARKED)
}

export function takeOver(): void {
  sessionStorage.removeItem(PARKED)
  window.location.reload()
}
