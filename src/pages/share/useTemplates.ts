import { useState } from 'react'
import type { ShareTemplate } from '@/views/posters/template'
import type { TemplateChoice } from './TemplateBar'

/** The choice among the cards for one kind of thing; a service can draw another one. */
export function useTemplates(
  templates: readonly ShareTemplate[],
  usual: string,
  drawn: ShareTemplate,
): TemplateChoice {
  const [chosen, onChoose] = useState(usual)
  return { templates: [...templates, drawn], chosen, onChoose }
}
