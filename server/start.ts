import { BUNDLE, buildApp } from './app-bundle.js'
import { HOST, PORT, settings } from './environment.js'
import { createServer } from './server.js'

interface StandIn {
  address: string
  stop(): Promise<void>
}

/** Sites of our own making, for trials and tests without the internet. */
async function startStandIn(): Promise<StandIn> {
  const entry = new URL('../outside/server.ts', import.meta.url).href
  const { startOutside }: { startOutside(): Promise<StandIn> } = await import(entry)
  return startOutside()
}

try {
  // The folder is taken first: a second server gives up at once, not after a build.
  const outside = process.env.OUTSIDE === 'stand-in' ? await startStandIn() : undefined
  const server = await createServer({ ...settings, appFolder: BUNDLE, standIn: outside?.address })
  // The browser tests start many servers on one build.
  if (!process.env.BUNDLE_READY) await buildApp()
  const address = await server.listen({ port: PORT, host: HOST })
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
