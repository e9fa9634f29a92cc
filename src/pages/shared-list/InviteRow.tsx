import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { copyText } from '@/platform/clipboard'
import { resetSharedListInvite } from '@/services/shared-lists'
import { createStyles } from '@/theme/styles'
import type { SharedListInvite } from '@/types/shared-list'
import { ActionSheet, Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { hasExpired, invitationText } from './invitation'

interface Props {
  listId: string
  invite: SharedListInvite
  onRenew: (invite: SharedListInvite) => void
  /** As it stands in the form. */
  title: string
  /** The server makes a code when the list is saved. */
  isPending: boolean
}

/** The code with which others join a list: to pass on, and to replace. */
export function InviteRow({ listId, invite, onRenew, title, isPending }: Props) {
  const styles = useStyles()
  const t = useText()
  const { busy, alone } = useAlone()

  const renew = async () => {
    const { data } = await resetSharedListInvite(listId)
    if (data) onRenew(data)
    else showMsg(t('shared_list_save_fail'))
  }
  const copy = async () => {
    const copied = await copyText(invitationText(t, title, invite.inviteCode))
    showMsg(t(copied ? 'shared_list_invite_copied' : 'fail'))
  }
  const open = () => {
    if (hasExpired(invite, Date.now())) {
      void alone(renew)
      return
    }
    ActionSheet.show({
      options: [t('shared_list_invite_copy'), t('shared_list_invite_reset')],
      onPress: (index) => {
        if (index === 0) void copy()
        else
          Alert.show({
            title: t('shared_list_invite_reset'),
            message: t('shared_list_invite_reset_confirm'),
            onConfirm: () => void alone(renew),
          })
      },
    })
  }
  const expired = hasExpired(invite, Date.now())
  return (
    <SettingRow
      title={t('shared_list_invite_code')}
      subtitle={t('shared_list_invite_expire_hint')}
      picture={
        isPending ? (
          <Text style={[styles.quiet, styles.end]}>{t('shared_list_invite_pending')}</Text>
        ) : expired ? (
          <View style={[styles.expired, styles.end]}>
            <Text style={styles.quiet}>{t('shared_list_invite_expired')}</Text>
            <Text style={styles.renew}>{t('shared_list_invite_regenerate')}</Text>
          </View>
        ) : (
          <Text style={styles.code} testID="shared-list-code">
            {invite.inviteCode}
          </Text>
        )
      }
      onPress={open}
      disabled={isPending || busy}
      testID="shared-list-invite"
    />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // The row's name needs the rest.
  end: { maxWidth: '50%' },
  quiet: { ...fonts.subtitle, color: colors.quietText, textAlign: 'right' },
  expired: { alignItems: 'flex-end', gap: 2 },
  renew: { ...fonts.subtitle, color: colors.brandText, textAlign: 'right' },
  code: { ...fonts.title, fontWeight: '600', letterSpacing: 3, fontVariant: ['tabular-nums'] },
}))
