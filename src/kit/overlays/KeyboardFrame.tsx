/** What the phones' keyboard events need around the app. */
export { KeyboardProvider as KeyboardFrame } from 'react-native-keyboard-controller'
