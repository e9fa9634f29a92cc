import { createHmac } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from '../../server/server'

const IDENTITY_SECRET = 'test'

/** What proves the id of another company's account to the test server. */
export const proofOf = (provider: 'wechat' | 'apple' | 'huawei', id: string): string =>
  createHmac('sha256', IDENTITY_SECRET).update(`${provider}:${id}`).digest('hex')

/**
 * Runs the app's server and points the services to it. They read their settings when they are
 * loaded, so a test imports them after this.
 */
export async function startServer() {
  const folder = mkdtempSync(join(tmpdir(), 'nomra-server-'))
  const clock = { ahead: 0 }
  const server = await createServer({
    folder,
    identitySecret: IDENTITY_SECRET,
    now: () => Date.now() + clock.ahead,
    print: () => {},
    devKey: 'key',
  })
  const address = await server.listen({ port: 0 })
  Object.assign(process.env, {
    EXPO_PUBLIC_API_BASE: `${address}/api`,
    EXPO_PUBLIC_REMOTE_CONFIG_URL: `${address}/config.json`,
    EXPO_PUBLIC_IMAGE_HOST: `${address}/storage`,
  })
  return {
    address,
    http: server.server,
    /** Milliseconds by which the server's clock runs ahead: old tokens end. */
    clock,
    /** The code that the server sent last. */
    async lastCode(): Promise<string> {
      const response = await fetch(`${address}/dev/outbox?key=key`)
      const [{ code }] = await response.json()
      return code
    },
    async stop(): Promise<void> {
      await server.close()
      rmSync(folder, { recursive: true })
    },
  }
}
