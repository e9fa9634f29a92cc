/*
 * Replaces the account's password from three fields. The new password and its repetition are
 * compared on the device first, and only a pair without fault is sent, together with the old
 * password. An `error` in the answer is shown and the entries stay for another try; without one
 * the user is logged out and lands on SignIn.
 */
import { useState } from 'react'
import { Keyboard } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { logout } from '@/services/account'
import { resetPassword } from '@/services/profile'
import { createStyles } from '@/theme/styles'
import { resetTo } from '@/utils/navigation'
import { showMsg, whileLoading } from '@/utils/toast'
import { FormPage } from '../FormPage'
import { LAST_FIELD, NEXT_FIELD } from '../key-order'
import { getValidationText } from './new-password'

/** Replaces the password, which ends every sign-in of the account, this one too. */
export function ResetPasswordScreen() {
  const styles = useStyles()
  const t = useText()
  const [oldPassword, setOldPassword] = useState('')
  const [password, setPassword] = useState('')
  const [rePassword, setRePassword] = useState('')
  const [message, setMessage] = useState('')

  // One path for the button, for the return key in the last field and for FormPage, so the check
  // of the new password can't be passed by.
  const submit = async () => {
    Keyboard.dismiss()
    const fault = getValidationText(password, rePassword)
    // Set before the return and also when it is empty, so that the message of an earlier try goes
    // away. With "new" and "new " the mismatch text appears and nothing is sent; once both are
    // "new" the text is '' and the request follows.
    setMessage(fault)
    if (fault) return
    // The old password goes out as typed, even as '', since its field may be left empty.
    const { error } = await whileLoading(() => resetPassword(oldPassword, password))
    if (error) return showMsg(`${error}，请重试`)
    // Not awaited: the way to SignIn doesn't wait for the logout to finish.
    void logout()
    resetTo('SignIn')
    showMsg('重置成功')
  }

  // Shared by the three fields. `as const` keeps 'none' a literal type; as a plain string it would
  // not fit autoCapitalize.
  const common = { icon: 'lock-outline', secureTextEntry: true, autoCapitalize: 'none' } as const
  return (
    <FormPage title={t('user_setting_password')} onSubmit={submit} testID="reset-password">
      <TextField
        {...common}
        {...NEXT_FIELD}
        value={oldPassword}
        onChangeText={setOldPassword}
        placeholder="请输入现有密码，可为空"
        autoComplete="current-password"
        testID="old-password"
      />
      <TextField
        {...common}
        {...NEXT_FIELD}
        value={password}
        onChangeText={setPassword}
        placeholder="请输入新密码"
        autoComplete="new-password"
        testID="password"
      />
      <TextField
        {...common}
        {...LAST_FIELD}
        value={rePassword}
        onChangeText={setRePassword}
        placeholder="请再次输入新密码"
        autoComplete="new-password"
        onSubmitEditing={submit}
        testID="confirmation"
      />
      {message !== '' && (
        <Text style={styles.message} accessibilityRole="alert" testID="reset-password-message">
          {message}
        </Text>
      )}
      <Button title={t('confirm')} onPress={submit} testID="reset-password-submit" />
    </FormPage>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  message: { ...fonts.body, color: colors.dangerText },
}))
