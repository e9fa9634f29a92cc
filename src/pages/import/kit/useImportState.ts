import { useEffect, useSyncExternalStore } from 'react'
import { keepAwake } from '@/platform/keep-awake'

/** What an engine tells of its run, from the first drawing on. */
export const useImportState = <S>(
  subscribe: (listener: (state: S) => void) => () => void,
  get: () => S,
): S => useSyncExternalStore((tell) => subscribe(() => tell()), get)

/** A phone that locks its screen stops the app, and with it the import that is being watched. */
export function useAwakeWhile(running: boolean): void {
  useEffect(() => (running ? keepAwake() : undefined), [running])
}
