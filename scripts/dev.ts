/** The app with hot reload, behind the local server as everywhere else. */
import { spawn } from 'node:child_process'
import { buildEditorPage } from '../editor/build.js'
import { HOST, PORT, settings } from '../server/environment.js'
import { createServer } from '../server/server.js'

await buildEditorPage()
const appPort = PORT + 1
const server = await createServer({ ...settings, appPort })
console.log(`Nomra is at ${await server.listen({ port: PORT, host: HOST })}`)

const expo = spawn('npx', ['expo', 'start', '--web', '--port', String(appPort)], {
  stdio: 'inherit',
  // The tool would open its own address, where the app finds no server.
  env: { ...process.env, BROWSER: 'none', EXPO_PUBLIC_SHOWCASE: 'beside' },
})
expo.once('exit', (code) => process.exit(code ?? 0))
