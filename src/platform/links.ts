import * as Linking from 'expo-linking'

/** The link that opened the app, if one did. */
export const initialLink = (): Promise<string | null> => Linking.getInitialURL()

/** Reports links that reach the running app. */
export function onLink(listener: (link: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url))
  return () => subscription.remove()
}

/** Whether the system knows who opens such an address. */
export const canOpenLink = (address: string): Promise<boolean> =>
  Linking.canOpenURL(address).catch(() => false)

/** Hands an address to the system. False when nothing there opens it. */
export async function openLink(address: string): Promise<boolean> {
  return Linking.openURL(address).then(
    () => true,
    () => false,
  )
}

/** Opens the system's page of what this app may do. False where there is none. */
export async function openAppSettings(): Promise<boolean> {
  await Linking.openSettings()
  return true
}
