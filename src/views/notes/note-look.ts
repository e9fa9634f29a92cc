import { type ComponentType, createContext, useContext } from 'react'
import type { TextStyle } from 'react-native'
import type { HTMLImageProps } from './HTMLImage'
import type { Align } from './note-css'

/** How a note stands on a poster. Its colours are those of the theme there. */
export interface NotePrint {
  fontSize: number
  lineHeight: number
  letterSpacing: number
  /** Of paragraphs that say nothing of it themselves. */
  textAlign: Align
  Picture: ComponentType<HTMLImageProps>
}

/** How a note is drawn, for all of its elements. */
export interface NoteLook {
  fontSize: number
  /** How high a line is against its letters. */
  line: number
  /** The user's font. */
  face: TextStyle
  /** Of paragraphs alone. */
  paragraph?: TextStyle
  /** The width that pictures and pages may take at most. */
  width: number
  withoutPictures: boolean
  onLinkPress: (href: string) => void
  /** On paper nothing can be pressed, and pages of the web have no place. */
  print?: NotePrint
}

export const USUAL_LINE = 1.6
/** Free space above and below a paragraph, against its letters. */
export const PARAGRAPH_SPACE = 0.35

export const NoteLookContext = createContext<NoteLook>({
  fontSize: 14,
  line: USUAL_LINE,
  face: {},
  width: 0,
  withoutPictures: false,
  onLinkPress: () => {},
})

export const useNoteLook = (): NoteLook => useContext(NoteLookContext)
