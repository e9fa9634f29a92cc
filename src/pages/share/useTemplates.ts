import { useState } from 'react'
import type { ShareTemplate } from '@/views/posters/template'
import type { TemplateChoice } from './TemplateBar'

/** The choice among the cards for one kind of thing. */
export function useTemplates<Id extends string>(
  templates: readonly ShareTemplate<Id>[],
  usual: Id,
): { template: Id; cards: TemplateChoice } {
  const [template, setTemplate] = useState(usual)
  const onChoose = (id: string) => setTemplate(id as Id)
  return { template, cards: { templates, chosen: template, onChoose } }
}
