import { Asset } from 'expo-asset'
import page from '../../editor/single.html'
import { files } from './files'

const asset = Asset.fromModule(page)

/** Where a browser finds the note editor's page. */
export const editorPageAddress = asset.uri

/** The same page for a web view: as a text it needs no right to read files. */
export async function readEditorPage(): Promise<string> {
  const { localUri } = await asset.downloadAsync()
  if (!localUri) throw new Error('the editor is missing')
  return files.readText(localUri)
}
