import { useSyncExternalStore } from 'react'
import { Dimensions } from 'react-native'
import { FIRST_FACTOR, letterFactor } from './fonts'

/** No tablet's window is as low as a phone that lies on its side. */
const LOW_WINDOW = 500

let factor = FIRST_FACTOR

function presentFactor(): number {
  const { width, height } = Dimensions.get('window')
  // A phone on its side shows a film; what lies below it stays as it was.
  if (width < height || height >= LOW_WINDOW) factor = letterFactor(width)
  return factor
}

function subscribe(report: () => void): () => void {
  const subscription = Dimensions.addEventListener('change', report)
  return () => subscription.remove()
}

/** The factor of the window's letters. It takes few values, so a window can be drawn wider in peace. */
export const useLetterFactor = (): number => useSyncExternalStore(subscribe, presentFactor)
