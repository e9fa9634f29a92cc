import type { TextKey } from '@/i18n/i18n'
import type { Language } from '@/types/language'

export interface ShareAiStyle {
  id: string
  version: number
  titleKey: TextKey
  descriptionKey: TextKey
}

export const SHARE_AI_CUSTOM_STYLE_ID = 'custom'

const EDITORIAL: ShareAiStyle = {
  id: 'editorial',
  version: 1,
  titleKey: 'share_calendar_ai_style_editorial',
  descriptionKey: 'share_calendar_ai_style_editorial_desc',
}

export const SHARE_AI_STYLES: readonly ShareAiStyle[] = [
  EDITORIAL,
  {
    id: 'journal',
    version: 1,
    titleKey: 'share_calendar_ai_style_journal',
    descriptionKey: 'share_calendar_ai_style_journal_desc',
  },
  {
    id: 'cinematic',
    version: 1,
    titleKey: 'share_calendar_ai_style_cinematic',
    descriptionKey: 'share_calendar_ai_style_cinematic_desc',
  },
  {
    id: SHARE_AI_CUSTOM_STYLE_ID,
    version: 1,
    titleKey: 'share_calendar_ai_style_custom',
    descriptionKey: 'share_calendar_ai_style_custom_desc',
  },
]

export const DEFAULT_SHARE_AI_STYLE_ID = EDITORIAL.id

const STYLE_TEXTS: Record<string, string> = {
  editorial:
    'Refined editorial collage with tactile paper, a confident grid composition, strong hierarchy, and restrained colors and typography in the manner of a museum catalogue. A dense collection must look curated, not crowded.',
  journal:
    'Warm illustrated journal page with hand-drawn marks, paper scraps, tape and stamps, and playful but controlled color. Keep it personal, crafted, and visually coherent.',
  cinematic:
    'Cinematic vertical poster with dramatic light, deep atmosphere, layered imagery, and one strong focal point. Weave every record into the visual narrative.',
}

/** The longest text that a user can give along, in 16-bit units. */
export const SHARE_AI_PROMPT_LIMIT = 500

/** The first one for an id that there is not. */
export const getShareAiStyle = (id?: string): ShareAiStyle =>
  SHARE_AI_STYLES.find((style) => style.id === id) ?? EDITORIAL

/** A typed text as the service gets it. Half a character at its end would spoil the whole request. */
export const normalizeShareAiPrompt = (text = ''): string =>
  text
    .trim()
    .slice(0, SHARE_AI_PROMPT_LIMIT)
    .replace(/[\ud800-\udbff]$/, '')

export function getShareAiStylePrompt(id: string, customStylePrompt = ''): string {
  const style = getShareAiStyle(id)
  return STYLE_TEXTS[style.id] ?? normalizeShareAiPrompt(customStylePrompt)
}

export function getShareAiLanguageInstruction(language?: Language): string {
  const labels = language?.startsWith('zh') ? 'Chinese' : 'English'
  return `Use the source language of the supplied content and use ${labels} for supporting labels.`
}

export const SHARE_AI_PROGRESS_SECONDS = 120

/** The percent to show after so many seconds; only the picture itself brings the last one. */
export const getShareAiProgress = (seconds = 0): number =>
  Math.min(99, Math.max(0, Math.floor((seconds * 100) / SHARE_AI_PROGRESS_SECONDS)))

/** A short name for a text: equal texts have the same. */
export function hashShareAiText(text: string): string {
  let hash = 5381
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash, 33) ^ text.charCodeAt(i)
  return (hash >>> 0).toString(36)
}
