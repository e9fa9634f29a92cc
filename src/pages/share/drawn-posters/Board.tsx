import { type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { View } from 'react-native'
import { type AwaitedPictures, AwaitedPicturesContext } from '@/kit/awaited-pictures'
import { CaptureFrame } from '@/kit/CaptureFrame'
import { setInert } from '@/platform/inert'
import { createStyles } from '@/theme/styles'
import { CardLetters } from '@/views/posters/CardLetters'
import { shareCardWidth } from '@/views/posters/units'

/** Services take no picture that is higher than 16 times its width, and sizes are rounded. */
const MOST_RATIO = 15.9

interface BoardProps {
  view: RefObject<View | null>
  pictures: AwaitedPictures
  children: ReactNode
}

/** The card from which a service draws, where nobody sees it. */
export function Board({ view, pictures, children }: BoardProps) {
  const styles = useStyles()
  const place = useRef<View>(null)
  useEffect(() => setInert(place.current, true), [])
  return (
    <View
      ref={place}
      style={styles.place}
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <CaptureFrame view={view} style={styles.board} testID="ai-board">
        <AwaitedPicturesContext value={pictures}>
          <CardLetters>{children}</CardLetters>
        </AwaitedPicturesContext>
      </CaptureFrame>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  place: {
    position: 'absolute',
    top: 0,
    left: -10_000,
    width: shareCardWidth,
    // A browser would scroll the whole app by what is higher than the page.
    height: 0,
    overflow: 'hidden',
  },
  board: {
    maxHeight: shareCardWidth * MOST_RATIO,
    backgroundColor: colors.pageBackground,
  },
}))
