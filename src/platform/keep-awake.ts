import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake'

/** Keeps the screen on, where the system allows it, until the answer is called. */
export function keepAwake(): () => void {
  const tag = String(Math.random())
  const asked = activateKeepAwakeAsync(tag)
  const report = (error: unknown) => console.warn('[keep awake]:', error)
  asked.catch(report)
  return () => {
    asked.then(
      () => deactivateKeepAwake(tag).catch(report),
      () => {},
    )
  }
}
