/** In the browser an app link stands behind the page's "#", such as `/#nomra://share?...`. */
export const hasLink = (): boolean => /^#[a-z]+:\/\//i.test(window.location.hash)

function takeLink(): string | null {
  if (!hasLink()) return null
  const link = window.location.hash.slice(1)
  // A reload must not open it again.
  window.history.replaceState(window.history.state, '', window.location.pathname)
  return link
}

export const initialLink = async (): Promise<string | null> => takeLink()

export function onLink(listener: (link: string) => void): () => void {
  const report = () => {
    const link = takeLink()
    if (link) listener(link)
  }
  window.addEventListener('hashchange', report)
  return () => window.removeEventListener('hashchange', report)
}

const isOutside = (address: string): boolean => /^(https?|mailto|tel):/i.test(address)

export const canOpenLink = async (address: string): Promise<boolean> => isOutside(address)

export async function openLink(address: string): Promise<boolean> {
  if (!isOutside(address)) return false
  window.open(address, '_blank', 'noopener,noreferrer')
  return true
}

/** A page cannot open the browser's settings. */
export const openAppSettings = async (): Promise<boolean> => false
