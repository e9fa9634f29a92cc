/** The app with hot reload, and the local server that it speaks to. */
import { spawn } from 'node:child_process'
import { createServer } from '../server/server.js'

const port = Number(process.env.PORT || 8080)
const host = process.env.HOST || '127.0.0.1'

const server = await createServer()
const address = await server.listen({ port, host })

const expo = spawn('npx', ['expo', 'start', '--web', '--port', String(port + 1)], {
  stdio: 'inherit',
  env: {
    ...process.env,
    EXPO_PUBLIC_API_BASE: `${address}/api`,
    EXPO_PUBLIC_RELAY_URL: `${address}/relay`,
    EXPO_PUBLIC_REMOTE_CONFIG_URL: `${address}/config.json`,
    EXPO_PUBLIC_OSS_BUCKET_HOST: `${address}/storage`,
    EXPO_PUBLIC_IMAGE_HOST: `${address}/storage`,
    EXPO_PUBLIC_SHOWCASE: 'beside',
  },
})
expo.once('exit', (code) => process.exit(code ?? 0))
