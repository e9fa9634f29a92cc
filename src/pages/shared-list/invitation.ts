import { APP_SITE_URL } from '@/constants/settings'
import type { Translate } from '@/i18n/i18n'
import { device } from '@/platform/device'
import type { SharedListInvite } from '@/types/shared-list'

/** Whether nobody can join with the code any more. */
export const hasExpired = (
  { inviteCode, inviteExpireAt }: SharedListInvite,
  now: number,
): boolean => !inviteCode || (inviteExpireAt !== '' && Date.parse(inviteExpireAt) <= now)

/** What is sent to a friend; it ends with where the app is found. */
export const invitationText = (t: Translate, title: string, code: string): string =>
  t('shared_list_invite_text', { title, code }) + (APP_SITE_URL || device.origin)
