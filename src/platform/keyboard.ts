import { KeyboardController, KeyboardEvents } from 'react-native-keyboard-controller'
import { device } from './device'

export interface KeyboardMove {
  show: boolean
  /** How much of the window's lower edge it covers. */
  height: number
  /** How long it moves, in milliseconds. */
  duration: number
}

/** Whether nobody writes without a keyboard on the screen. */
export const writesOnScreen = true

/** Reports the keyboard on the screen when there is one, and whenever it begins to come or go. */
export function onKeyboardMove(listener: (move: KeyboardMove) => void): () => void {
  if (KeyboardController.isVisible()) {
    listener({ show: true, height: KeyboardController.state().height, duration: 0 })
  }
  const subscriptions = (['keyboardWillShow', 'keyboardWillHide'] as const).map((name) =>
    KeyboardEvents.addListener(name, ({ height, duration }) =>
      listener({ show: name === 'keyboardWillShow', height, duration }),
    ),
  )
  return () => {
    for (const subscription of subscriptions) subscription.remove()
  }
}

/** Reports each coming and going: on iOS as it begins, on Android once it is done. */
export function onKeyboard(listener: (show: boolean) => void): () => void {
  const names =
    device.os === 'ios'
      ? (['keyboardWillShow', 'keyboardWillHide'] as const)
      : (['keyboardDidShow', 'keyboardDidHide'] as const)
  const subscriptions = names.map((name, index) =>
    KeyboardEvents.addListener(name, () => listener(index === 0)),
  )
  return () => {
    for (const subscription of subscriptions) subscription.remove()
  }
}
