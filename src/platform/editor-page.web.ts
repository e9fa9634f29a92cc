import { Asset } from 'expo-asset'
import page from '../../editor/single.html'

async function fetchPage(): Promise<string> {
  const answer = await fetch(Asset.fromModule(page).uri)
  if (!answer.ok) throw new Error(`the editor is missing (${answer.status})`)
  return answer.text()
}

let fetched: Promise<string> | null = null

/** Fetched once, so that it opens without a network, too; after a failure the next call tries again. */
export async function readEditorPage(): Promise<string> {
  fetched ??= fetchPage()
  try {
    return await fetched
  } catch (error) {
    fetched = null
    throw error
  }
}
