import { useState } from 'react'
import { Keyboard } from 'react-native'
import { useText } from '@/i18n/i18n'
import { showMsg } from '@/utils/toast'
import { type Fault, type FaultText, firstFault, type Rule } from './forms'

/** What is typed into a form, and what was wrong with it when it was last sent. */
export function useForm<Form extends object>(start: Form) {
  const t = useText()
  const [form, setForm] = useState(start)
  const [fault, setFault] = useState<Fault<Form> | null>(null)

  const say = (text: FaultText): string => (typeof text === 'string' ? t(text) : text.fixed)

  const change = (patch: Partial<Form>) => {
    setForm((present) => ({ ...present, ...patch }))
    if (fault && fault.field in patch) setFault(null)
  }

  /** Tells the first broken rule in a toast; it stays beside its field until that changes. */
  const isRight = (rules: Rule<Form>[]): boolean => {
    Keyboard.dismiss()
    const found = firstFault(rules)
    setFault(found)
    if (found) showMsg(say(found.text))
    return found === null
  }

  const errorOf = (field: keyof Form): string => (fault?.field === field ? say(fault.text) : '')

  return { form, change, isRight, errorOf }
}
