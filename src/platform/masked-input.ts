import type { TextInputProps } from 'react-native'

/** For keys that are no passwords of this app. */
export const maskedInput = (masked: boolean): TextInputProps => ({
  secureTextEntry: masked,
  autoComplete: 'off',
  textContentType: 'none',
})
