/*
 * Holds the styles a poster can be drawn in and turns the user's choices into pieces of the
 * prompt. A style id is first resolved to an entry of the list, and the entry's id then selects a
 * fixed text or, failing that, what the user typed. The language instruction and the progress
 * shown during the wait stand apart from this.
 */
import type { Language } from '@/types/language'
import { clamp } from '@/utils/numbers'
import { beginningOf } from '@/utils/text'
import { type ShareTemplate, templateOf } from '@/views/posters/template'

interface PosterStyle extends ShareTemplate {
  /**
   * Appears in the prompt next to the style's id, as in "journal, version 1".
   */
  version: number
}

export const CUSTOM_POSTER_STYLE_ID = 'custom'

/**
 * The tuple type promises at least one entry, so the default can be taken from index 0 without a
 * check. Whatever stands first is the default.
 */
export const POSTER_STYLES: readonly [PosterStyle, ...PosterStyle[]] = [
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
    id: CUSTOM_POSTER_STYLE_ID,
    version: 1,
    titleKey: 'share_calendar_ai_style_custom',
    descriptionKey: 'share_calendar_ai_style_custom_desc',
  },
]

export const DEFAULT_POSTER_STYLE_ID = POSTER_STYLES[0].id

/**
 * The custom style has no entry here on purpose of the lookup below: a missing text is what makes
 * the typed one count.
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
export const PROMPT_LIMIT = 500

export const getPosterStyle = (id: string): PosterStyle => templateOf(POSTER_STYLES, id)

/** A typed text as the service gets it. Half a character at its end would spoil the whole request. */
export const normalizePrompt = (text = ''): string => beginningOf(text.trim(), PROMPT_LIMIT)

/**
 * The text is looked up by the id of the style found, not by the one given. An unknown id such as
 * "gone" therefore gets the editorial text, and the typed text is ignored.
 */
export function getPosterStylePrompt(id: string, customStylePrompt = ''): string {
  const style = getPosterStyle(id)
  return STYLE_TEXTS[style.id] ?? normalizePrompt(customStylePrompt)
}

export function getLanguageInstruction(language?: Language): string {
  // The prefix covers variants such as zh_tw; a missing language gives English.
  const labels = language?.startsWith('zh') ? 'Chinese' : 'English'
  return `Use the source language of the supplied content and use ${labels} for supporting labels.`
}

const DRAWING_SECONDS = 120

/** The percent to show after so many seconds; only the picture itself brings the last one. */
export const getDrawingProgress = (seconds = 0): number =>
  clamp(Math.floor((seconds * 100) / DRAWING_SECONDS), 0, 99)
