import { getDocumentAsync } from 'expo-document-picker'
import type { PickedFile } from './picked-file'

/** Lets the user choose one file; nothing comes back when they leave without a choice. */
export async function pickFile(types: readonly string[]): Promise<PickedFile | null> {
  const { assets } = await getDocumentAsync({ type: [...types] })
  const [file] = assets ?? []
  return file ? { path: file.uri, name: file.name, size: file.size ?? 0 } : null
}
