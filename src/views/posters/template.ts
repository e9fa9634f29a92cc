import type { TextKey } from '@/i18n/i18n'

/** One of the cards for a kind of thing; the bar shows both texts. */
export interface ShareTemplate<Id extends string = string> {
  id: Id
  titleKey: TextKey
  descriptionKey: TextKey
}

/** The template of that id, else the first one. */
export const templateOf = <T extends ShareTemplate>(
  templates: readonly [T, ...T[]],
  id: string,
): T => templates.find((template) => template.id === id) ?? templates[0]
