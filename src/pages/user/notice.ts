const LINK_SIGN = '&&#'

/** A system notice may end with a link. */
export function readNotice(content: string): { text: string; link?: string } {
  const [text = '', ...rest] = content.split(LINK_SIGN)
  const link = rest.join(LINK_SIGN)
  return link.startsWith('http') ? { text, link } : { text }
}
