import type { TextInputProps, TextStyle } from 'react-native'

/** Into a password's box a browser would fill the one of the app, which would then go elsewhere. */
export const maskedInput = (masked: boolean): TextInputProps => ({
  autoComplete: 'off',
  style: masked ? ({ WebkitTextSecurity: 'disc' } as TextStyle) : undefined,
})
