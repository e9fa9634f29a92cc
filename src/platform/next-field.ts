import { KeyboardController } from 'react-native-keyboard-controller'

/** Moves on to the text field after the one that is typed in. */
export const focusNextField = (): void => KeyboardController.setFocusTo('next')
