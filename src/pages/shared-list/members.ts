import type { TextKey, Translate } from '@/i18n/i18n'
import {
  SHARED_LIST_ROLE_EDITOR,
  type SharedListError,
  type SharedListMember,
} from '@/types/shared-list'

export const nameOfMember = (
  { deactivated, nickname, userId }: SharedListMember,
  t: Translate,
): string => (deactivated ? t('shared_list_member_deactivated') : nickname || userId)

/** What a member may do beyond looking; viewers have no such name. */
export function roleKeyOf({ userId, role }: SharedListMember, owner: string): TextKey | undefined {
  if (userId === owner) return 'shared_list_member_owner'
  return role === SHARED_LIST_ROLE_EDITOR ? 'shared_list_role_editor' : undefined
}

/** Somebody else has ended the list or the membership already: whoever wants to end it has it so. */
export const hasEnded = (error: SharedListError): boolean => error === 403 || error === 404
