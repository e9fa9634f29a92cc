/** Makes the note editor's page, which is a file of the app on every platform. */
import { buildEditorPage } from '../editor/build.js'

await buildEditorPage()
