/*
 * Keeps the typed name to itself: finish is called without it, and just as well when the field is
 * empty, so the caller learns only that the button was pressed.
 */
import { useState } from 'react'
import { Button } from '@/components/Button'
import { TextField } from '@/components/TextField'
import { useText } from '@/i18n/i18n'

/** A small form for a dialog. */
export function NameForm({ finish }: { finish: () => void }) {
  const t = useText()
  const [name, setName] = useState('')
  return (
    <>
      <TextField
        label={t('rename')}
        value={name}
        onChangeText={setName}
        autoFocus
        testID="form-name"
      />
      <Button title={t('confirm')} onPress={finish} testID="form-ok" />
    </>
  )
}
