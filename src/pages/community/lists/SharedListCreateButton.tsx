/*
 * Offers a sheet with two ways to a list: creating one opens the editor, joining asks for a code
 * and sends it. A refusal is turned into a message by its error number, and success opens the
 * joined list.
 */
import { useNavigation } from '@react-navigation/native'
import { type TextKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { useAlone } from '@/kit/useAlone'
import { joinSharedList } from '@/services/shared-lists'
import { MAX_SHARED_LIST_MEMBERS, type SharedListError } from '@/types/shared-list'
import { ActionSheet, Confirm } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { newListFailure } from '@/views/shared-lists/new-list-failure'

const CODE_LENGTH = 6

/**
 * Errors without an entry get the general text for a failed join.
 */
const REFUSALS: Partial<Record<SharedListError, TextKey>> = {
  409: 'shared_list_join_full',
  410: 'shared_list_join_expired',
  423: 'shared_list_join_private',
  429: 'shared_list_join_later',
}

/** The ways to another shared list: a new one, or somebody else's by its code. */
export function SharedListCreateButton() {
  const t = useText()
  const navigation = useNavigation()
  const { alone } = useAlone()

  const join = async (code: string) => {
    const { data, error } = await joinSharedList(code)
    if (!data) {
      const text = REFUSALS[error] ?? 'shared_list_join_fail'
      return showMsg(newListFailure(t, error, t(text, { count: MAX_SHARED_LIST_MEMBERS })))
    }
    showMsg(t('shared_list_join_success'))
    // The user may have gone elsewhere while the request ran; then the message has to do, and no
    // screen is pushed over theirs.
    if (navigation.isFocused()) navigation.navigate('SharedListDetail', { listId: data.id })
  }
  const askForCode = () =>
    Confirm.show({
      title: t('shared_list_code_placeholder'),
      keyboardType: 'number-pad',
      maxLength: CODE_LENGTH,
      onConfirm: (text) => {
        // The code stays a string, so leading zeros survive. A blank one sends nothing.
        const code = text.trim()
        if (code) void alone(() => whileLoading(() => join(code)))
      },
    })
  const showWays = () =>
    ActionSheet.show({
      options: [t('shared_list_create'), t('shared_list_join')],
      // The number is the position in options above, so both must change together.
      onPress: (way) => (way === 0 ? navigation.navigate('SharedListEdit') : askForCode()),
    })

  return (
    <IconButton
      name="plus"
      onPress={showWays}
      accessibilityLabel={t('shared_list_create')}
      testID="shared-list-new"
    />
  )
}
