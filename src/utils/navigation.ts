import {
  CommonActions,
  createNavigationContainerRef,
  type NavigationState,
  type PartialState,
  StackActions,
} from '@react-navigation/native'
import type { AllParams, RootParams, TabParams } from '@/types/routes'

/** The way to screens for code that is no screen; null-safe until the shell has mounted. */
export const navigation = createNavigationContainerRef<AllParams>()

/** Leaves the screen on top; the first one stays. */
export function goBack(): void {
  if (navigation.isReady() && navigation.canGoBack()) navigation.goBack()
}

/** The name of the screen on top of those in the app itself. */
const topOfApp = (): string | undefined =>
  navigation
    .getRootState()
    ?.routes.findLast(({ name }) => name === 'App')
    ?.state?.routes.at(-1)?.name

/** Leaves what lies over a screen; one with unsaved changes asks first. */
function returnTo<R extends keyof RootParams>(route: R, params: Partial<RootParams[R]>): void {
  if (!navigation.isReady()) return
  returnToApp()
  navigation.dispatch(StackActions.popTo(route, params, { merge: true }))
}

/**
 * Returns from a picker to the screen below that opened it and merges what was picked into its
 * parameters; everything else there stays as it was. A second tap hands nothing back.
 */
export function handBack<R extends keyof RootParams>(
  route: R,
  result: Partial<NonNullable<RootParams[R]>>,
): void {
  // The tabs would follow the call to a tab that their parameters still hold.
  if (topOfApp() !== route)
    returnTo(route, route === 'Main' ? { screen: undefined, ...result } : result)
}

/** Shows one of the tabs and leaves whatever lies over them. */
export const showTab = (screen: keyof TabParams): void => returnTo('Main', { screen })

/** Leaves everything behind and shows one route of the outer stack. */
export function resetTo(name: 'SignIn' | 'App'): void {
  if (!navigation.isReady()) return
  navigation.dispatch(CommonActions.reset({ index: 0, routes: [{ name }] }))
}

/** Leaves what lies over the app, such as the sign-in; with no screen below, the app begins anew. */
export function returnToApp(): void {
  if (!navigation.isReady()) return
  navigation.dispatch(StackActions.popTo('App', undefined, { merge: true }))
}

type AnyState = NavigationState | PartialState<NavigationState>

function keyOnTop(state: AnyState | undefined): string {
  if (!state || state.type === 'tab') return ''
  const route = state.routes[state.index ?? state.routes.length - 1]
  return keyOnTop(route?.state) || (route?.key ?? '')
}

/** Tells one screen from the next, whichever tab it shows. */
export const screenOnTop = (): string =>
  keyOnTop(navigation.isReady() ? navigation.getRootState() : undefined)

/** The route on top of the outer stack; undefined before the first screen. */
export const outerRoute = (): string | undefined =>
  navigation.isReady() ? navigation.getRootState()?.routes.at(-1)?.name : undefined
