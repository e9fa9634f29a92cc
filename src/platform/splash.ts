import * as SplashScreen from 'expo-splash-screen'

const FADE_MS = 250

SplashScreen.setOptions({ fade: true, duration: FADE_MS })
SplashScreen.preventAutoHideAsync().catch((error: unknown) => {
  console.warn('[splash]:', error)
})

let tellGone = () => {}

/** Resolves when the splash has faded. */
export const splashGone = new Promise<void>((resolve) => {
  tellGone = resolve
})

/** Uncovers the app. */
export async function hideSplash(): Promise<void> {
  SplashScreen.hide()
  await new Promise((resolve) => setTimeout(resolve, FADE_MS))
  tellGone()
}
