import { useNavigationState, useRoute } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { View } from 'react-native'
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

/**
 * Browsers forget how far a list was scrolled once it is taken out of the layout, so a covered
 * screen keeps its room there and is only not drawn. Phones do so by themselves.
 */
export function KeptScreen({ children }: { children: ReactNode }) {
  return <View style={useCovered() ? COVERED : SHOWN}>{children}</View>
}

const SHOWN = { flex: 1 } as const
const COVERED: object = { flex: 1, visibility: 'hidden' }
