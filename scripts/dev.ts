/** The app with hot reload, behind the local server as everywhere else. */
import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { createInterface } from 'node:readline'
import { watchPage } from '../editor/build.cjs'
import { giveUp, launch, startStandIn, welcome } from '../server/launch.js'
import { startExpo } from '../server/tools.js'

async function freePort(): Promise<number> {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  await new Promise((resolve) => server.close(resolve))
  return port
}

const appPort = await freePort()
const outside = await startStandIn()
const address = await launch({ appPort }, outside).catch(giveUp)

await watchPage()

const expo = startExpo(['start', '--web', '--port', String(appPort)], {
  stdio: ['ignore', 'pipe', 'inherit'],
  // The tool would open its own address, where the app finds no server.
  env: { BROWSER: 'none', EXPO_PUBLIC_SHOWCASE: 'beside' },
})
expo.once('exit', (code) => process.exit(code ?? 0))
// Nor does it name it: it says so when the app can be opened.
for await (const line of expo.stdout ? createInterface(expo.stdout) : []) {
  const isReady = line.includes(`:${appPort}`)
  if (isReady) welcome(address, outside?.guide)
  else console.log(line)
}
