import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import type { FormProps } from './Form'

/** A form of the page itself, by which password managers know what belongs together. */
export function Form({ onSubmit, ...props }: FormProps) {
  const form = useRef<View>(null)
  const submit = useEffectEvent(onSubmit)
  useEffect(() => {
    const element: unknown = form.current
    if (!(element instanceof HTMLFormElement)) return
    const take = (event: Event) => {
      // The browser would load the page anew.
      event.preventDefault()
      submit()
    }
    element.addEventListener('submit', take)
    return () => element.removeEventListener('submit', take)
  }, [])
  return <View {...props} ref={form} role="form" />
}
