/*
 * Turns one record into a finished poster. The requested template id is resolved first, the record
 * and the user's nickname become words in the current language, and the layout sorts these words
 * into slots and lists. The card that belongs to the resolved id then draws the layout inside
 * Paper.
 */
import { useAtomValue } from 'jotai'
import type { ComponentType } from 'react'
import { useText } from '@/i18n/i18n'
import { userInfoAtom } from '@/state/user-info'
import { Paper } from '../Paper'
import { buildUserItemShareElements, type SharedUserItem } from './elements'
import { getUserItemShareLayout, type UserItemShareLayout } from './layout'
import {
  DEFAULT_USER_ITEM_SHARE_TEMPLATE_ID,
  getUserItemShareTemplate,
  type UserItemTemplateId,
} from './templates'
import { UserItemIndexCard } from './UserItemIndexCard'
import { UserItemRecordArchiveOneCard } from './UserItemRecordArchiveOneCard'
import { UserItemRecordArchiveTwoCard } from './UserItemRecordArchiveTwoCard'

/**
 * A Record over the union of ids, so a new template id does not compile until it has a card here.
 */
const CARDS: Record<UserItemTemplateId, ComponentType<{ layout: UserItemShareLayout }>> = {
  'record-archive-1': UserItemRecordArchiveOneCard,
  'record-archive-2': UserItemRecordArchiveTwoCard,
  index: UserItemIndexCard,
}

interface UserItemSectionProps {
  item: SharedUserItem
  userItemTemplateId?: string
}

/** The poster of one record. */
export function UserItemSection({
  item,
  userItemTemplateId = DEFAULT_USER_ITEM_SHARE_TEMPLATE_ID,
}: UserItemSectionProps) {
  const t = useText()
  const { nickname } = useAtomValue(userInfoAtom)
  const { id } = getUserItemShareTemplate(userItemTemplateId)
  // The resolved id is the key, not the prop: the prop may be any string, and a key that CARDS
  // lacks would give undefined in place of a component.
  const Card = CARDS[id]
  return (
    <Paper>
      <Card layout={getUserItemShareLayout(id, buildUserItemShareElements(item, nickname, t))} />
    </Paper>
  )
}
