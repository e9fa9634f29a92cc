import { BUNDLE, buildApp } from './app-bundle.js'
import { HOST, PORT, settings } from './environment.js'
import { createServer } from './server.js'

try {
  // The folder is taken first: a second server gives up at once, not after a build.
  const server = await createServer({ ...settings, appFolder: BUNDLE })
  // The browser tests start many servers on one build.
  if (!process.env.BUNDLE_READY) await buildApp()
  const address = await server.listen({ port: PORT, host: HOST })
  console.log(`Nomra is at ${address}`)

  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => void server.close().then(() => process.exit(0)))
  }
} catch (error) {
  console.error(`Nomra cannot start: ${error instanceof Error ? error.message : error}`)
  process.exit(1)
}
