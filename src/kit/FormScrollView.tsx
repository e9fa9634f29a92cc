import type { ScrollViewProps } from 'react-native'
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller'

/** Between the field that is typed in and the keyboard, in points. */
const DISTANCE = 72

/** Holds a form: the field that is typed in stays above the keyboard, a tap beside it closes that. */
export const FormScrollView = (props: ScrollViewProps) => (
  <KeyboardAwareScrollView
    bottomOffset={DISTANCE}
    keyboardShouldPersistTaps="handled"
    keyboardDismissMode="on-drag"
    {...props}
  />
)
