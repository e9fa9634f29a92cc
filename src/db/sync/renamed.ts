import { renameInCells } from '@/state/renamed-ids'
import type { Database } from '../database'
import { ownerKey } from '../key-values'
import { Successors } from '../successors'
import type { Writer } from '../writer'
import { isSame } from './merge-entries'

/** Holds ids that have given way until the app has started anew: so long open forms may store them. */
const renamedKey = (owner: string): string => ownerKey(owner, 'renamedIds')

type Renamed = Record<string, string>

/** At the end of a write, which may have renamed rows again or brought some back. */
export async function noteRenamed(writer: Writer, owner: string): Promise<void> {
  if (writer.renamed.size === 0) return
  const waiting = (await writer.getValue<Renamed>(renamedKey(owner))) ?? {}
  const successors = new Successors()
  successors.add(new Map(Object.entries(waiting)))
  successors.add(writer.renamed)
  const renamed = Object.fromEntries(successors.entries())
  if (isSame(renamed, waiting)) return
  await writer.setValue(renamedKey(owner), renamed)
}

/** Settings, drafts and the like name works and labels, too. What fails here is tried again. */
export async function followRenamed(database: Database, owner: string): Promise<boolean> {
  const renamed = await database.getValue<Renamed>(renamedKey(owner))
  if (!renamed) return true
  try {
    await renameInCells(new Map(Object.entries(renamed)))
    return true
  } catch (error) {
    console.warn('[renamed ids]:', error)
    return false
  }
}

const begun = new Set<string>()

/** Before the first sync of a start: no screen of the start before can store a former id any more. */
export async function settleRenamed(database: Database, owner: string): Promise<void> {
  if (begun.has(owner) || !(await followRenamed(database, owner))) return
  begun.add(owner)
  await database.removeValue(renamedKey(owner))
}
