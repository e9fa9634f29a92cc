import { createContext, useContext } from 'react'
import type { TextStyle } from 'react-native'

/** How a note is drawn, for all of its elements. */
export interface NoteLook {
  fontSize: number
  /** The user's font. */
  face: TextStyle
  /** The width that pictures and pages may take at most. */
  width: number
  withoutPictures: boolean
  onLinkPress: (href: string) => void
}

export const NoteLookContext = createContext<NoteLook>({
  fontSize: 14,
  face: {},
  width: 0,
  withoutPictures: false,
  onLinkPress: () => {},
})

export const useNoteLook = (): NoteLook => useContext(NoteLookContext)
