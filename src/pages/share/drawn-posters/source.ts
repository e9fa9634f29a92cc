import type { ReactNode } from 'react'
import type { PosterScope } from '@/services/image-service/posters'
import type { ShareTemplate } from '@/views/posters/template'
import type { PosterOptions, PosterPrompt } from './prompts/prompt'

export const DRAWN_TEMPLATE_ID = 'ai'

const drawnTemplate = <K extends string>(titleKey: K) =>
  ({ id: DRAWN_TEMPLATE_ID, titleKey, descriptionKey: `${titleKey}_desc` }) as const

/** The last entry of each kind's cards. */
export const CALENDAR_DRAWN_TEMPLATE: ShareTemplate = drawnTemplate('share_calendar_template_ai')
export const FEED_DRAWN_TEMPLATE: ShareTemplate = drawnTemplate('share_feed_template_ai')
export const USER_ITEM_DRAWN_TEMPLATE: ShareTemplate = drawnTemplate('share_user_item_template_ai')
export const SHARED_LIST_DRAWN_TEMPLATE: ShareTemplate = drawnTemplate(
  'share_shared_list_template_ai',
)

/** What a service can draw a poster from. */
export interface PosterSource {
  /** Where its posters are kept. */
  scope: PosterScope
  /** Names what is shown, where one scope holds several: the chosen poster goes with it. */
  shown?: string
  /** The card from which the service draws; null while there is nothing to draw. */
  board: ReactNode
  /** What the service is told, and the name of it; null while the data are not there. */
  describe: (options: PosterOptions) => (PosterPrompt & { fingerprint: string }) | null
}
