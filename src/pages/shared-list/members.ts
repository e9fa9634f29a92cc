import type { TextKey, Translate } from '@/i18n/i18n'
import { SHARED_LIST_ROLE_EDITOR, type SharedListMember } from '@/types/shared-list'

export const nameOfMember = (
  { deactivated, nickname, userId }: SharedListMember,
  t: Translate,
): string => (deactivated ? t('shared_list_member_deactivated') : nickname || userId)

/** What a member may do beyond looking; viewers have no such name. */
export function roleKeyOf({ userId, role }: SharedListMember, owner: string): TextKey | undefined {
  if (userId === owner) return 'shared_list_member_owner'
  return role === SHARED_LIST_ROLE_EDITOR ? 'shared_list_role_editor' : undefined
}
