import type { ReactNode } from 'react'
import type { AiScope } from '@/services/image-models/posters'
import type { ShareTemplate } from '@/views/posters/template'
import type { ShareAiOptions, ShareAiPrompt } from './prompts/prompt'

export const AI_TEMPLATE_ID = 'ai'

const aiTemplate = <K extends string>(titleKey: K) =>
  ({ id: AI_TEMPLATE_ID, titleKey, descriptionKey: `${titleKey}_desc` }) as const

/** The last entry of each kind's cards. */
export const CALENDAR_WEEK_AI_TEMPLATE: ShareTemplate = aiTemplate('share_calendar_template_ai')
export const FEED_AI_TEMPLATE: ShareTemplate = aiTemplate('share_feed_template_ai')
export const USER_ITEM_AI_TEMPLATE: ShareTemplate = aiTemplate('share_user_item_template_ai')
export const SHARED_LIST_AI_TEMPLATE: ShareTemplate = aiTemplate('share_shared_list_template_ai')

/** What a service can draw a poster from. */
export interface AiSource {
  /** Where its posters are kept. */
  scope: AiScope
  /** Names what is shown, where one scope holds several: the chosen poster goes with it. */
  shown?: string
  /** The card from which the service draws; null while there is nothing to draw. */
  board: ReactNode
  /** What the service is told, and the name of it; null while the data are not there. */
  describe: (options: ShareAiOptions) => (ShareAiPrompt & { fingerprint: string }) | null
}
