type AppLink = { kind: 'calendar' } | { kind: 'share'; value: string }

const CALENDAR = /^(nmwidget|nomra):\/\/calendar($|[/?#])/i
const SHARE = /^(?:share:\/\/|nomra:\/\/share\?)(.*)$/is

interface SharedContent {
  shareType?: unknown
  value?: unknown
}

/** What a link asks of the app; null for every link that it does not understand. */
export function readLink(link: string): AppLink | null {
  const text = link.trim()
  if (CALENDAR.test(text)) return { kind: 'calendar' }
  const payload = SHARE.exec(text)?.[1]
  if (!payload) return null
  try {
    const content = JSON.parse(decodeURIComponent(payload)) as SharedContent | null
    if (typeof content?.value !== 'string' || content.value === '') return null
    return String(content.shareType).includes('text')
      ? { kind: 'share', value: content.value }
      : null
  } catch {
    return null
  }
}
