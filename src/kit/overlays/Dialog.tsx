import {
  createContext,
  type ReactNode,
  Suspense,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import type { DimensionValue, StyleProp, ViewStyle } from 'react-native'
import { Loading } from '@/kit/Loading'
import { DialogFrame } from './DialogFrame'
import { Layer } from './Layer'

export interface DialogProps {
  visible: boolean
  /** A sheet that rises from the bottom edge instead of a centred box. */
  bottom?: boolean
  /** A share of the window's width, such as "90%"; a sheet takes it all by default. */
  width?: DimensionValue
  containerStyle?: StyleProp<ViewStyle>
  overlayBackgroundColor?: string
  /** Moves it above the keyboard. */
  useKeyboardAvoiding?: boolean
  closeOnBackgroundPress?: boolean
  /** The user begins to close it; it closes by itself. */
  onRequestClose?: () => void
  /** It has closed, whatever closed it; callers clear their own `visible` here. */
  onDismiss?: () => void
  /** Tells that other content has come in the same dialog. */
  contentId?: number
  /** What a screen reader calls it. */
  accessibilityLabel?: string
  testID?: string
  children?: ReactNode
}

const CloseContext = createContext(() => {})

/**
 * For the content of a dialog or sheet: closes it as a tap beside it does. What ends after the content has
 * gone closes nothing: another one may be open by then.
 */
export const useCloseDialog = (): (() => void) => use(CloseContext)

/**
 * The container of every dialog and sheet. Its content exists only while it is seen. It is drawn
 * beside the screens: of the contexts around the dialog only the theme, the navigation and the route
 * reach it, so whatever else a screen provides is provided again inside.
 */
export function Dialog({ visible, onRequestClose, onDismiss, children, ...frame }: DialogProps) {
  const [closedByUser, setClosedByUser] = useState(false)
  const [seen, setSeen] = useState(visible)
  if (closedByUser && !visible) setClosedByUser(false)
  const open = visible && !closedByUser
  // Also after a closing that ended in the moment in which it was opened again.
  if (open && !seen) setSeen(true)

  const reportDismissed = useEffectEvent(() => onDismiss?.())
  const wasSeen = useRef(seen)
  useEffect(() => {
    if (wasSeen.current && !seen) reportDismissed()
    wasSeen.current = seen
  }, [seen])

  const close = () => {
    if (!open) return
    setClosedByUser(true)
    onRequestClose?.()
  }

  if (!seen) return null
  return (
    <Layer open={open}>
      <DialogFrame {...frame} open={open} close={close} onClosed={() => setSeen(false)}>
        <Closing close={close}>
          <Suspense fallback={<Loading />}>{children}</Suspense>
        </Closing>
      </DialogFrame>
    </Layer>
  )
}

function Closing({ close, children }: { close: () => void; children: ReactNode }) {
  const isThere = useRef(false)
  useEffect(() => {
    isThere.current = true
    return () => {
      isThere.current = false
    }
  }, [])
  const closeWhileThere = () => {
    if (isThere.current) close()
  }
  return <CloseContext value={closeWhileThere}>{children}</CloseContext>
}
