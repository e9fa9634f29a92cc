import {
  useFocusEffect,
  useIsFocused,
  useNavigationState,
  useRoute,
} from '@react-navigation/native'
import { type ReactNode, use, useCallback, useEffect, useRef, useState } from 'react'
import { View } from 'react-native'
import { HiddenLayersContext } from '@/kit/overlays/Layer'
import { enterScreen } from '@/platform/focus'
import { landmark } from '@/platform/spoken'
import { KeptSizeContext, useAppSize } from '@/theme/useAppSize'
import { rootScreens } from './screens'

const namesOf = (trait: 'over' | 'film'): Set<string> =>
  new Set(
    Object.entries(rootScreens)
      .filter(([, entry]) => entry[trait])
      .map(([name]) => name),
  )

const overlaid = namesOf('over')
const films = namesOf('film')

/**
 * Whether another tab, or a screen that nothing shines through, is shown in the place of this one; the
 * latter may be one that turns with the phone.
 */
function useCover(): 'none' | 'page' | 'film' {
  const { key } = useRoute()
  // The state alone does not tell of a screen that a link brings.
  useIsFocused()
  return useNavigationState(({ type, index, routes }) => {
    const place = routes.findIndex((route) => route.key === key)
    if (type === 'tab') return place === index ? 'none' : 'page'
    const above = routes.slice(place + 1)
    if (above.some(({ name }) => films.has(name))) return 'film'
    return above.some(({ name }) => !overlaid.has(name)) ? 'page' : 'none'
  })
}

/** The size that a screen had before a film came over it: its lists would lose their place in another. */
function useKeptSize(isUnderFilm: boolean) {
  const size = useAppSize()
  const [kept, setKept] = useState(size)
  const isOther = kept.width !== size.width || kept.height !== size.height
  if (!isUnderFilm && isOther) setKept(size)
  return kept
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
 * screen keeps its room there and is only not drawn. Phones do so by themselves. Its dialogs are out of
 * sight with it: a link, or the end of a sign-in, brings other screens at any time.
 */
export function KeptScreen({ title = '', frame, children }: Props) {
  const cover = useCover()
  const isUnderFilm = cover === 'film'
  const size = useKeptSize(isUnderFilm)
  const outer = use(KeptSizeContext)
  const isHidden = use(HiddenLayersContext) || cover !== 'none'
  return (
    <View
      ref={useArrival(title)}
      style={[isUnderFilm ? size : FILL, cover !== 'none' && HIDDEN]}
      {...(frame ? undefined : landmark('main', title))}
    >
      <KeptSizeContext value={isUnderFilm ? size : outer}>
        <HiddenLayersContext value={isHidden}>{children}</HiddenLayersContext>
      </KeptSizeContext>
    </View>
  )
}

const FILL = { flex: 1 } as const
const HIDDEN: object = { visibility: 'hidden' }
