import { BUNDLE, buildApp } from './app-bundle.js'
import { HOST, PORT, settings } from './environment.js'
import { createServer } from './server.js'

/** Sites of our own making, for trials and tests without the internet; the build gets their keys. */
async function startStandIn() {
  const { startOutside } = await import('../outside/server.js')
  return startOutside()
}

try {
  // The folder is taken first: a second server gives up at once, not after a build.
  const outside = process.env.OUTSIDE === 'stand-in' ? await startStandIn() : undefined
  const server = await createServer({ ...settings, appFolder: BUNDLE, standIn: outside?.address })
  // The browser tests start many servers on one build.
  if (!process.env.BUNDLE_READY) await buildApp()
  const address = await server.listen({ port: PORT, host: HOST })
  console.log(
    outside
      ? `In place of the outside sites answers the stand-in at ${outside.address}`
      : 'Without the internet, start it so: OUTSIDE=stand-in npm start',
  )
  console.log(`Nomra is at ${address}`)

  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, async () => {
      await server.close()
      await outside?.stop()
      process.exit(0)
    })
  }
} catch (error) {
  console.error(`Nomra cannot start: ${error instanceof Error ? error.message : error}`)
  process.exit(1)
}
