import { CommonActions, createNavigationContainerRef } from '@react-navigation/native'
import type { AllParams, RouteName } from '@/types/routes'

/** The way to screens for code that is no screen; null-safe until the shell has mounted. */
export const navigation = createNavigationContainerRef<AllParams>()

const registered = new Set<RouteName>()

/** The shell tells which routes have a screen; nothing may lead to the others. */
export const registerRoutes = (names: Iterable<RouteName>): void => {
  for (const name of names) registered.add(name)
}

export const hasRoute = (name: RouteName): boolean => registered.has(name)

/** Leaves the screen on top; the first one stays. */
export function goBack(): void {
  if (navigation.isReady() && navigation.canGoBack()) navigation.goBack()
}

/** Leaves everything behind and shows one route of the outer stack. */
export function resetTo(name: 'SignIn' | 'App'): void {
  if (!navigation.isReady()) return
  navigation.dispatch(CommonActions.reset({ index: 0, routes: [{ name }] }))
}

/** The route on top of the outer stack; undefined before the first screen. */
export const outerRoute = (): string | undefined =>
  navigation.isReady() ? navigation.getRootState()?.routes.at(-1)?.name : undefined
