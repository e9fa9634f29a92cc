import type { Language } from '@/types/language'
import { hashText } from '@/utils/text'
import {
  getShareAiLanguageInstruction,
  getShareAiStyle,
  getShareAiStylePrompt,
  normalizeShareAiPrompt,
  SHARE_AI_CUSTOM_STYLE_ID,
} from './styles'

/** What the user has chosen for a poster. */
export interface ShareAiOptions {
  language: Language
  styleId: string
  customStylePrompt: string
  /** Further wishes. */
  customPrompt: string
}

/** What differs between the kinds of posters. */
interface PromptContent {
  /** Such as "weekly-memory sharing poster". */
  poster: string
  /** Asks for all of the data. */
  use: string
  /** What must not be made up. */
  facts: string
  nickname?: string
  /** Names the data in the prompt. */
  marker: string
  data: object
}

/** The text that a service gets beside the picture of the card. */
export function buildShareAiPrompt(content: PromptContent, options: ShareAiOptions): string {
  const { poster, use, facts, nickname = '', marker, data } = content
  const style = getShareAiStyle(options.styleId)
  const wishes = normalizeShareAiPrompt(options.customPrompt)
  return [
    `Generate a complete, finished vertical 2:3 ${poster} from the attached reference board.`,
    'Treat the reference board as source material only. Redesign the composition completely instead of copying its layout.',
    `${use} Preserve recognizable cover imagery and do not invent ${facts}.`,
    `Include the understated signature “Nomra · ${nickname}” near the bottom.`,
    getShareAiLanguageInstruction(options.language),
    'Leave out interface chrome, mock-up frames, watermarks of other brands, illegible micro-text, and unrelated decoration.',
    `STYLE (${style.id}, version ${style.version}): ${getShareAiStylePrompt(style.id, options.customStylePrompt)}`,
    `${marker}:\n${JSON.stringify(data, null, 2)}`,
    wishes && `USER ADDITIONAL REQUIREMENTS:\n${wishes}`,
  ]
    .filter(Boolean)
    .join('\n\n')
}

/** Names what a poster was made from; posters keep it. */
export function fingerprintOf(
  source: object,
  { language, styleId, customStylePrompt, customPrompt }: ShareAiOptions,
  more: object = {},
): string {
  const { id, version } = getShareAiStyle(styleId)
  return hashText(
    JSON.stringify({
      ...source,
      language,
      ...more,
      style: { id, version },
      customStylePrompt:
        id === SHARE_AI_CUSTOM_STYLE_ID ? normalizeShareAiPrompt(customStylePrompt) : '',
      customPrompt: normalizeShareAiPrompt(customPrompt),
    }),
  )
}
