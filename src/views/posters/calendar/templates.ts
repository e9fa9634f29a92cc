/*
 * Lists the templates on offer for the cards of a week and of a month. The first of each list is
 * its default, so a new order changes the default too.
 */
import type { ShareTemplate } from '../template'

export const CALENDAR_WEEK_TEMPLATES = [
  {
    id: 'memory',
    titleKey: 'share_calendar_template_memory',
    descriptionKey: 'share_calendar_template_memory_desc',
  },
  {
    id: 'cartoon',
    titleKey: 'share_calendar_template_cartoon',
    descriptionKey: 'share_calendar_template_cartoon_desc',
  },
] as const satisfies readonly ShareTemplate[]

export const CALENDAR_MONTH_TEMPLATES = [
  {
    id: 'editorial',
    titleKey: 'share_calendar_month_template_editorial',
    descriptionKey: 'share_calendar_month_template_editorial_desc',
  },
] as const satisfies readonly ShareTemplate[]

/**
 * The literal type of the id survives through "as const".
 */
export const DEFAULT_CALENDAR_WEEK_TEMPLATE_ID = CALENDAR_WEEK_TEMPLATES[0].id
export const DEFAULT_CALENDAR_MONTH_TEMPLATE_ID = CALENDAR_MONTH_TEMPLATES[0].id
