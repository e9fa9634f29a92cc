import { NavigationContainer } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { registerRootComponent } from 'expo'
import { type ReactNode, useState } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import type { Database } from '@/db/database'
import { OverlayHost } from '@/kit/overlays/OverlayHost'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { sleep } from '@/utils/timing'
import { DatabaseContext } from '@/views/database-context'
import { OWNER } from './fixture'
import { duration } from './measure'

const Stack = createNativeStackNavigator<{ Stage: undefined }>()

let show: ((content: ReactNode) => void) | undefined

/** A page without anything, on which a screen can come anew for each run. */
function Stage() {
  const [content, setContent] = useState<ReactNode>(null)
  show = setContent
  return (
    <SafeAreaProvider>
      <OverlayHost>
        <NavigationContainer>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="Stage">{() => content}</Stack.Screen>
          </Stack.Navigator>
        </NavigationContainer>
      </OverlayHost>
    </SafeAreaProvider>
  )
}

export const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

const PATIENCE_MS = 120_000

export async function until(isSo: () => boolean): Promise<void> {
  const end = performance.now() + PATIENCE_MS
  while (!isSo()) {
    if (performance.now() > end) throw new Error(`waited in vain: ${isSo}`)
    await nextFrame()
  }
}

let opening: Promise<Database> | undefined

/** After what is seen first the rest of the record is read. */
const SETTLE_MS = 600

/** Opens a screen, does something there and leaves it; the work is told how long the opening took. */
export async function onStage(
  database: Database,
  screen: ReactNode,
  isShown: () => boolean,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> {
  if (!show) registerRootComponent(Stage)
  opening ??= Promise.resolve(database)
  const { uid } = store.get(userInfoAtom)
  await store.set(userInfoAtom, { uid: OWNER })
  await until(() => show !== undefined)
  const openingMs = await duration(async () => {
    show?.(<DatabaseContext value={opening ?? null}>{screen}</DatabaseContext>)
    await until(isShown)
  })
  await sleep(SETTLE_MS)
  try {
    return await work(openingMs)
  } finally {
    show?.(null)
    await until(() => !isShown())
    // The app's own start is measured with whom the sync has signed in.
    await store.set(userInfoAtom, { uid })
  }
}

/** The element in the middle of the screen that matches, if it can be seen. */
export const inSight = (selector: string): Element | null =>
  document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest(selector) ?? null
