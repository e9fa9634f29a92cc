/*
 * Asks for a new nickname and sends it. The keyboard's submit key, the button and the page itself
 * share one `submit`, which cleans the text, checks it, sends it and then tells the outcome in a
 * toast.
 */
import { useAtomValue } from 'jotai'
import { Button } from '@/kit/Button'
import { TextField } from '@/kit/TextField'
import { modifyNickname } from '@/services/profile'
import { userInfoAtom } from '@/state/user-info'
import { plainName } from '@/utils/plain-name'
import { showMsg, whileLoading } from '@/utils/toast'
import { FormPage } from '../FormPage'
import { LAST_FIELD } from '../key-order'
import { useForm } from '../useForm'

/** The server takes no longer ones. */
const MAX_LENGTH = 40

/** Changes the name under which others know the user. */
export function SetNicknameScreen() {
  const { nickname } = useAtomValue(userInfoAtom)
  const { form, change, isRight, errorOf } = useForm({ text: '' })

  const submit = async () => {
    // What is checked and sent is the cleaned name, not the raw text, so an input of which
    // `plainName` leaves nothing is refused as empty.
    const name = plainName(form.text)
    if (!isRight([['text', name === '', { fixed: '不能为空' }]])) return
    const { error } = await whileLoading(() => modifyNickname(name))
    // Success empties the field, which lets the placeholder with the profile's nickname show
    // again. After an error the text stays for another try.
    if (!error) change({ text: '' })
    showMsg(error ?? '设置成功')
  }
  return (
    <FormPage title="修改昵称" onSubmit={submit} testID="set-nickname">
      <TextField
        {...LAST_FIELD}
        icon="account-outline"
        value={form.text}
        onChangeText={(text) => change({ text })}
        placeholder={nickname}
        accessibilityLabel="昵称"
        error={errorOf('text')}
        onSubmitEditing={submit}
        maxLength={MAX_LENGTH}
        autoCapitalize="none"
        autoComplete="nickname"
        autoFocus
        testID="nickname"
      />
      <Button title="确认修改" onPress={submit} testID="nickname-submit" />
    </FormPage>
  )
}
