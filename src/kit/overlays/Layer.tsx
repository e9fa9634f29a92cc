import { NavigationContext, NavigationRouteContext } from '@react-navigation/native'
import {
  Activity,
  Component,
  createContext,
  type ReactNode,
  use,
  useId,
  useLayoutEffect,
  useState,
} from 'react'
import { ThemeContext } from '@/theme/styles'
import { putLayer, removeLayer } from './layers'

interface BoundaryProps {
  report: (failure: { error: unknown }) => void
  children: ReactNode
}

class LayerBoundary extends Component<BoundaryProps, { failed: boolean }> {
  state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  componentDidCatch(error: unknown) {
    this.props.report({ error })
  }

  render() {
    return this.state.failed ? null : this.props.children
  }
}

/** Hides all that a place draws above the screens, and keeps what has been entered there. */
export const HiddenLayersContext = createContext(false)

interface Props {
  /** False while it closes. */
  open: boolean
  children: ReactNode
}

/**
 * Draws its children above all screens, in the place that `OverlayHost` keeps. They see the theme
 * and the navigation of the place that they stand in, and their crash belongs to that place too.
 */
export function Layer({ open, children }: Props) {
  const id = useId()
  const hidden = use(HiddenLayersContext)
  const theme = use(ThemeContext)
  const navigation = use(NavigationContext)
  const route = use(NavigationRouteContext)
  const [failure, setFailure] = useState<{ error: unknown } | null>(null)
  if (failure) throw failure.error

  const content = (
    <LayerBoundary report={setFailure}>
      <ThemeContext value={theme}>
        <NavigationContext value={navigation}>
          <NavigationRouteContext value={route}>
            {/* What closes while another screen comes must not be there again afterwards. */}
            <Activity mode={hidden && open ? 'hidden' : 'visible'}>{children}</Activity>
          </NavigationRouteContext>
        </NavigationContext>
      </ThemeContext>
    </LayerBoundary>
  )

  const inUse = open && !hidden
  useLayoutEffect(() => putLayer({ id, open: inUse, content }), [id, inUse, content])
  useLayoutEffect(() => () => removeLayer(id), [id])
  return null
}
