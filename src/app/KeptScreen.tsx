import { useFocusEffect, useNavigationState, useRoute } from '@react-navigation/native'
import { type ReactNode, useCallback, useEffect, useRef } from 'react'
import { View } from 'react-native'
import { enterScreen } from '@/platform/focus'
import { landmark } from '@/platform/spoken'
import { rootScreens } from './screens'

const overlaid = new Set(
  Object.entries(rootScreens)
    .filter(([, { over }]) => over)
    .map(([name]) => name),
)

/** Whether another tab, or a screen that nothing shines through, is shown in the place of this one. */
function useCovered(): boolean {
  const { key } = useRoute()
  return useNavigationState(({ type, index, routes }) => {
    const place = routes.findIndex((route) => route.key === key)
    if (type === 'tab') return place !== index
    return routes.slice(place + 1).some(({ name }) => !overlaid.has(name))
  })
}

/** Keys and screen readers go along to the screen that comes up. A chosen tab keeps them at its name. */
function useArrival(title: string) {
  const view = useRef<View>(null)
  const latestTitle = useRef(title)
  useEffect(() => {
    latestTitle.current = title
  }, [title])
  const isTab = useNavigationState(({ type }) => type === 'tab')
  useFocusEffect(
    useCallback(() => {
      if (view.current && !isTab) return enterScreen(view.current, () => latestTitle.current)
    }, [isTab]),
  )
  return view
}

interface Props {
  title?: string
  /** Has no content of its own but other screens. */
  frame: boolean
  children: ReactNode
}

/**
 * Browsers forget how far a list was scrolled once it is taken out of the layout, so a covered
 * screen keeps its room there and is only not drawn. Phones do so by themselves.
 */
export function KeptScreen({ title = '', frame, children }: Props) {
  return (
    <View
      ref={useArrival(title)}
      style={useCovered() ? COVERED : SHOWN}
      {...(frame ? undefined : landmark('main', title))}
    >
      {children}
    </View>
  )
}

const SHOWN = { flex: 1 } as const
const COVERED: object = { flex: 1, visibility: 'hidden' }
