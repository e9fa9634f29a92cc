/*
 * Collects a nickname, a password, a proven phone number and the consent to the policies, and
 * sends them off as a new account. usePhoneForm holds everything, the consent included, and checks
 * it by registerRules before the request. A good answer only closes the screen; nobody is signed
 * in here.
 */
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { PolicyDialogView } from '@/kit/policy/PolicyDialogView'
import { TextField } from '@/kit/TextField'
import { useLeave } from '@/kit/useLeave'
import { register } from '@/services/registration'
import { overlayHandle } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { FormPage } from './FormPage'
import { type RegisterForm, registerRules } from './forms'
import { NEXT_FIELD } from './key-order'
import { PhoneFields } from './PhoneFields'
import { PolicyRow } from './PolicyRow'
import { usePhoneForm } from './usePhoneForm'

/**
 * The consent starts unticked, and being a field of the form it can carry an error like the
 * others.
 */
const EMPTY: RegisterForm = {
  agreed: false,
  nickname: '',
  password: '',
  confirmation: '',
  phone: '',
  captcha: '',
  code: '',
}

/** Creates an account for a mobile number; the user signs in afterwards. */
export function RegisterScreen() {
  const t = useText()
  const leave = useLeave()
  // isComplete and bizId are needed only for submitting; the rest is spread into PhoneFields.
  const { isComplete, bizId, ...fields } = usePhoneForm(EMPTY, registerRules)
  const { form, change, errorOf } = fields
  // The stored consent of the first start is another one.
  const [policyDialog] = useState(() => overlayHandle<void>())

  const submit = async () => {
    if (!isComplete()) return
    // The confirmation, the picture's code and the consent stay on the device; they are not part
    // of the request.
    const { nickname, phone, password, code } = form
    const answer = await whileLoading(() => register({ nickname, phone, password, bizId, code }))
    // 200 means the account exists. 204 has a text of its own, and any other code, such as 500,
    // shows the general failure and leaves the form open.
    if (answer.code === 200) {
      showMsg(t('register_success_2'))
      leave()
    } else {
      showMsg(t(answer.code === 204 ? 'register_failed_204' : 'register_failed'))
    }
  }

  // The row and the dialog write the same field: agreeing in the dialog ticks the box, and
  // disagreeing clears a tick made before. The dialog is drawn here with this screen's own handle,
  // so its answer goes into this form. An empty error text means that the consent is not marked as
  // missing.
  return (
    <FormPage title={t('register')} onSubmit={submit} testID="register">
      <TextField
        {...NEXT_FIELD}
        value={form.nickname}
        onChangeText={(nickname) => change({ nickname })}
        placeholder={t('register_nickname_check')}
        error={errorOf('nickname')}
        autoComplete="nickname"
        testID="nickname"
      />
      <PhoneFields
        {...fields}
        placeholders={{
          password: t('login_password_check'),
          confirmation: t('register_password_confirm'),
        }}
        submit={submit}
      />
      <Button title={t('register')} onPress={submit} testID="register-submit" />
      <PolicyRow
        title={t('register_msg')}
        checked={form.agreed}
        onChange={(agreed) => change({ agreed })}
        missing={errorOf('agreed') !== ''}
        showPolicies={() => policyDialog.show()}
      />
      <PolicyDialogView
        handle={policyDialog}
        agree={() => change({ agreed: true })}
        disagree={() => change({ agreed: false })}
      />
    </FormPage>
  )
}
