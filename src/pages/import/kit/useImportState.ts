import { useEffect, useState, useSyncExternalStore } from 'react'
import type { ImportEngine, ImportState } from '@/importers/engine'
import { LONG_WAIT_MS } from '@/importers/run'
import { keepAwake } from '@/platform/keep-awake'
import { sleep } from '@/utils/timing'

/** What an engine tells of its run, from the first drawing on. */
export const useImportState = <S extends ImportState>(engine: ImportEngine<S>): S =>
  useSyncExternalStore((tell) => engine.subscribe(() => tell()), engine.get)

/**
 * For a request that the page itself makes: `wait` is the pause of its client, and `resumesAt` shows it as
 * the engines do.
 */
export function usePause() {
  const [resumesAt, setResumesAt] = useState<number>()
  const wait = async (ms: number): Promise<void> => {
    if (ms >= LONG_WAIT_MS) setResumesAt(Date.now() + ms)
    await sleep(ms)
    setResumesAt(undefined)
  }
  return { resumesAt, wait }
}

/** A phone that locks its screen stops the app, and with it the import that is being watched. */
export function useAwakeWhile(running: boolean): void {
  useEffect(() => (running ? keepAwake() : undefined), [running])
}
