/*
 * Lets the user edit the address kept in userInfoAtom and saves it. useForm holds the entries and
 * their faults; each field sends back only its own part through `change`. The area is not typed:
 * AreaField opens the AreaPicker, whose choice comes back as `location`. Saving passes the rules
 * first, and the screen closes only when saveAddress says it was saved.
 */
import { useRef } from 'react'
import { Keyboard } from 'react-native'
import { Button } from '@/kit/Button'
import { AreaPicker, type AreaPickerHandle } from '@/kit/pickers/AreaPicker'
import { TextField } from '@/kit/TextField'
import { useLeave } from '@/kit/useLeave'
import { saveAddress } from '@/services/profile'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { showMsg, whileLoading } from '@/utils/toast'
import { FormPage } from '../FormPage'
import { NEXT_FIELD } from '../key-order'
import { useForm } from '../useForm'
import { AreaField } from './AreaField'
import { addressRules, filledIn } from './address-form'

/** Where parcels for the user go. */
export function AddressScreen() {
  const leave = useLeave()
  // Null until the picker is mounted; the picker is opened through this handle and not by a prop.
  const picker = useRef<AreaPickerHandle>(null)
  // Read from the store without subscribing, so a change of the user's info elsewhere doesn't
  // redraw this screen by itself.
  const { form, change, isRight, errorOf } = useForm(filledIn(store.get(userInfoAtom).addrInfo))

  const save = async () => {
    // The rules are built from the entries of this moment; with a fault among them nothing is
    // sent.
    if (!isRight(addressRules(form))) return
    const saved = await whileLoading(() => saveAddress(form))
    showMsg(saved ? '保存成功' : '保存失败')
    // After a failed save the user stays, with the entries still there for another try.
    if (saved) leave()
  }
  // The chosen location is a list, joined by spaces for the field. An empty list gives '', at
  // which AreaField shows its placeholder.
  const pickArea = () => {
    // A text field may still have the keyboard open, which would take up the room at the bottom of
    // the screen.
    Keyboard.dismiss()
    picker.current?.show()
  }
  return (
    <FormPage title="我的地址" onSubmit={save} testID="address">
      <TextField
        {...NEXT_FIELD}
        label="姓名"
        value={form.name}
        onChangeText={(name) => change({ name })}
        placeholder="请输入姓名"
        error={errorOf('name')}
        maxLength={100}
        autoComplete="name"
        testID="address-name"
      />
      <TextField
        label="电话"
        value={form.phone}
        onChangeText={(phone) => change({ phone })}
        placeholder="请输入手机号"
        error={errorOf('phone')}
        keyboardType="phone-pad"
        autoComplete="tel-national"
        testID="address-phone"
      />
      <AreaField
        label="所在区域"
        value={form.location.join(' ')}
        placeholder="请选择所在区域"
        error={errorOf('location')}
        onPress={pickArea}
        testID="address-area"
      />
      <TextField
        label="详细地址"
        value={form.address}
        onChangeText={(address) => change({ address })}
        placeholder="请输入详细地址"
        error={errorOf('address')}
        maxLength={500}
        autoComplete="street-address"
        multiline
        testID="address-street"
      />
      <Button title="保存地址" onPress={save} testID="address-save" />
      <AreaPicker ref={picker} onPickerConfirm={(location) => change({ location })} />
    </FormPage>
  )
}
