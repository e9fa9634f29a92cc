/*
 * Draws the given sections in their order, and nothing while there are none.
 */
import type { DiscoverSectionData } from '@/types/discover'
import type { SearchHit } from '@/types/search'
import { DiscoverSection } from './DiscoverSection'

interface Props {
  sections?: readonly DiscoverSectionData[]
  onItemPress: (item: SearchHit) => void
}

export function DiscoverSections({ sections = [], onItemPress }: Props) {
  // The key keeps a chosen tab with its section when the order changes, so names must not repeat.
  return sections.map((section) => (
    <DiscoverSection key={section.section} section={section} onItemPress={onItemPress} />
  ))
}
