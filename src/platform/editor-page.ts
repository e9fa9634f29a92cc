import { Asset } from 'expo-asset'
import page from '../../editor/single.html'
import { files } from './files'

/** The note editor's page: as a text it needs no right to read files. */
export async function readEditorPage(): Promise<string> {
  const { localUri } = await Asset.fromModule(page).downloadAsync()
  if (!localUri) throw new Error('the editor is missing')
  return files.readText(localUri)
}
