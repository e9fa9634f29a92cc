/*
 * Holds the styles for a poster and the rules for the texts and the progress around them. An id
 * first goes through getShareAiStyle, which answers an unknown one with a style of the list. The
 * resolved id then selects a fixed text, or the user's own words where there is none.
 */
import type { Language } from '@/types/language'
import { clamp } from '@/utils/numbers'
import { beginningOf } from '@/utils/text'
import { type ShareTemplate, templateOf } from '@/views/posters/template'

interface ShareAiStyle extends ShareTemplate {
  /**
   * Part of the fingerprint in prompt.ts: raising it sets new posters of a style apart from those
   * made with its earlier wording.
   */
  version: number
}

export const SHARE_AI_CUSTOM_STYLE_ID = 'custom'

/**
 * The tuple type demands at least one entry, so reading the first one below is sound. That first
 * entry is the default, so the order matters.
 */
export const SHARE_AI_STYLES: readonly [ShareAiStyle, ...ShareAiStyle[]] = [
  {
    id: 'editorial',
    version: 1,
    titleKey: 'share_calendar_ai_style_editorial',
    descriptionKey: 'share_calendar_ai_style_editorial_desc',
  },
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

export const DEFAULT_SHARE_AI_STYLE_ID = SHARE_AI_STYLES[0].id

/**
 * The custom style has no entry here, and that absence is what leads to the typed text.
 */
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

export const getShareAiStyle = (id: string): ShareAiStyle => templateOf(SHARE_AI_STYLES, id)

/** A typed text as the service gets it. Half a character at its end would spoil the whole request. */
export const normalizeShareAiPrompt = (text = ''): string =>
  beginningOf(text.trim(), SHARE_AI_PROMPT_LIMIT)

export function getShareAiStylePrompt(id: string, customStylePrompt = ''): string {
  const style = getShareAiStyle(id)
  // Looks up the resolved id, not the given one: 'gone' becomes 'editorial', whose text is
  // returned and the typed one ignored.
  return STYLE_TEXTS[style.id] ?? normalizeShareAiPrompt(customStylePrompt)
}

export function getShareAiLanguageInstruction(language?: Language): string {
  // Both 'zh' and longer codes that begin with it give Chinese; a missing language gives English.
  const labels = language?.startsWith('zh') ? 'Chinese' : 'English'
  return `Use the source language of the supplied content and use ${labels} for supporting labels.`
}

/**
 * At 60 seconds the share is 50; at 119 it is 99.17, rounded down to 99, where the clamp holds it
 * from then on.
 */
const SHARE_AI_PROGRESS_SECONDS = 120

/** The percent to show after so many seconds; only the picture itself brings the last one. */
export const getShareAiProgress = (seconds = 0): number =>
  clamp(Math.floor((seconds * 100) / SHARE_AI_PROGRESS_SECONDS), 0, 99)
