import { buildApp } from './app-bundle.js'
import { createServer } from './server.js'

const port = Number(process.env.PORT || 8080)
const host = process.env.HOST || '127.0.0.1'

await buildApp()
const server = await createServer()
const address = await server.listen({ port, host })
console.log(`Nomra is at ${address}`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void server.close().then(() => process.exit(0)))
}
