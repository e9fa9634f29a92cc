import { useWindowDimensions } from 'react-native'
import { ROW_HEIGHT } from './wheel'

/** A sheet with five rows of a wheel and its buttons needs so much. */
const FIVE_ROWS_WINDOW = 440

/** How high wheels are: five rows, or three in a low window. */
export const useWheelHeight = (): number =>
  ROW_HEIGHT * (useWindowDimensions().height < FIVE_ROWS_WINDOW ? 3 : 5)
