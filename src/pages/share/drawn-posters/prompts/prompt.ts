import type { Language } from '@/types/language'
import { hashText } from '@/utils/text'
import {
  CUSTOM_POSTER_STYLE_ID,
  getLanguageInstruction,
  getPosterStyle,
  getPosterStylePrompt,
  normalizePrompt,
} from './styles'

/** What the user has chosen for a poster. */
export interface PosterOptions {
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
  /** The data, with so much of that of which there can be too much. */
  data: (most: number) => object
  /** How much there is of it. */
  amount?: number
}

/** What a service is told, and how much did not fit. */
export interface PosterPrompt {
  prompt: string
  leftOut: number
}

/** Services refuse longer ones. */
const MOST_SIGNS = 32_000

/** The text that a service gets beside the picture of the card. */
export function buildPosterPrompt(
  { data, amount = 0, ...content }: PromptContent,
  options: PosterOptions,
): PosterPrompt {
  const write = (most: number) => promptOf(content, JSON.stringify(data(most)), options)
  let most = 0
  for (let step = 2 ** Math.floor(Math.log2(amount)); step >= 1; step /= 2) {
    if (most + step <= amount && write(most + step).length <= MOST_SIGNS) most += step
  }
  return { prompt: write(most), leftOut: amount - most }
}

function promptOf(
  content: Omit<PromptContent, 'data' | 'amount'>,
  data: string,
  options: PosterOptions,
): string {
  const { poster, use, facts, nickname = '', marker } = content
  const style = getPosterStyle(options.styleId)
  const wishes = normalizePrompt(options.customPrompt)
  return [
    `Generate a complete, finished vertical 2:3 ${poster} from the attached reference board.`,
    'Treat the reference board as source material only. Redesign the composition completely instead of copying its layout.',
    `${use} Preserve recognizable cover imagery and do not invent ${facts}.`,
    `Include the understated signature “Nomra · ${nickname}” near the bottom.`,
    getLanguageInstruction(options.language),
    'Leave out interface chrome, mock-up frames, watermarks of other brands, illegible micro-text, and unrelated decoration.',
    `STYLE (${style.id}, version ${style.version}): ${getPosterStylePrompt(style.id, options.customStylePrompt)}`,
    `${marker}:\n${data}`,
    wishes && `USER ADDITIONAL REQUIREMENTS:\n${wishes}`,
  ]
    .filter(Boolean)
    .join('\n\n')
}

/** Names what a poster was made from; posters keep it. */
export function fingerprintOf(
  source: object,
  { language, styleId, customStylePrompt, customPrompt }: PosterOptions,
  more: object = {},
): string {
  const { id, version } = getPosterStyle(styleId)
  return hashText(
    JSON.stringify({
      ...source,
      language,
      ...more,
      style: { id, version },
      customStylePrompt: id === CUSTOM_POSTER_STYLE_ID ? normalizePrompt(customStylePrompt) : '',
      customPrompt: normalizePrompt(customPrompt),
    }),
  )
}
