/** What users enter may be the address of their page there. */
export function normalizeDoubanUserId(text = ''): string {
  const id = text.trim()
  return (/\/people\/([^/?#]+)/i.exec(id)?.[1] ?? id).trim()
}

/** Enough of the key to know it by. */
export function maskWereadApiKey(text = ''): string {
  const key = text.trim()
  if (key.length <= 12) return '*'.repeat(key.length)
  return key.slice(0, 8) + '*'.repeat(key.length - 12) + key.slice(-4)
}
