import { atom } from 'jotai'
import { store } from '@/state/store'
import { isFontReady, lookForFonts, registerFont } from '@/utils/fonts/font-files'
import { fileFontOf, isFontAvailable } from '@/utils/fonts/font-use'

/** Whether text can be drawn in a family now; those that nobody has looked at are missing. */
export const usableFontsAtom = atom<ReadonlyMap<string, boolean>>(new Map([['', true]]))

export const setUsable = (family: string, usable: boolean): void =>
  store.set(usableFontsAtom, (before) => new Map(before).set(family, usable))

async function isUsable(family: string): Promise<boolean> {
  const row = fileFontOf(family)
  if (!row) return isFontAvailable(family)
  if (!isFontReady(row)) return false
  await registerFont(row)
  return true
}

/** Looks at each family, and makes those that have come as files ready to be drawn. */
export async function lookAtFonts(families: readonly string[]): Promise<void> {
  const warn = (error: unknown) => {
    console.warn('[font]:', error)
    return false
  }
  await lookForFonts().catch(warn)
  await Promise.all(
    families.map(async (family) => setUsable(family, await isUsable(family).catch(warn))),
  )
}
