/** Where a note may lead, and what may be loaded for it: a link, a page within it, a picture. */
const ALLOWED = {
  link: /^(?:https?:\/\/|mailto:)[^\s]/i,
  page: /^https?:\/\/[^\s]/i,
  picture: /^(?:https?:\/\/[^\s]|data:image\/(?:png|jpe?g|gif|webp);base64,)/i,
}

/** The address when a note may have it for this; older notes have some without "https:". */
export function noteAddress(
  use: keyof typeof ALLOWED,
  value: string | null | undefined,
): string | undefined {
  const address = (value ?? '').trim().replace(/^\/\//, 'https://')
  return ALLOWED[use].test(address) ? address : undefined
}
