import * as Clipboard from 'expo-clipboard'

/** Answers false when the system refuses. */
export const copyText = (text: string): Promise<boolean> =>
  Clipboard.setStringAsync(text).catch(() => false)
