import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join, relative } from 'node:path'
import fastifyStatic from '@fastify/static'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'

/** The app's SQL engine needs shared memory, which browsers give to isolated pages only. */
export const ISOLATED = {
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'credentialless',
}

/** For answers that come from elsewhere: they must never run as a page of this server. */
export async function neverRun(_request: FastifyRequest, reply: FastifyReply): Promise<void> {
  reply.header('X-Content-Type-Options', 'nosniff')
  reply.header('Content-Security-Policy', "default-src 'none'; sandbox")
}

/** Tells the app to fetch every outside picture through the relay. */
export const withRelayedPictures = (page: string): string =>
  page.replace('<head>', '<head><meta name="nomra-pictures" content="relay" />')

const BEING_BUILT = join(import.meta.dirname, 'being-built.html')

/**
 * The browser app. Its scripts are named by their content and never change. Of several builds the first goes
 * before the others, which it replaces: they serve the pages that were opened before, and whoever comes while
 * the first is not there yet.
 */
export async function serveApp(
  server: FastifyInstance,
  { builds, standIn }: { builds: string[]; standIn?: string },
): Promise<void> {
  server.get('/', async (_request, reply) => {
    const folder = builds.find((build) => existsSync(build))
    if (folder && !standIn) return reply.sendFile('index.html', folder)
    reply.type('text/html; charset=utf-8').header('Cache-Control', 'no-cache')
    if (folder) return withRelayedPictures(await readFile(join(folder, 'index.html'), 'utf8'))
    reply.code(503).header('Retry-After', '10')
    return readFile(BEING_BUILT)
  })
  server.addHook('onSend', async (_request, reply) => {
    reply.headers(ISOLATED).header('X-Content-Type-Options', 'nosniff')
    // A foreign page could lay the app under its own and catch presses for it.
    reply.header('Content-Security-Policy', "frame-ancestors 'self'")
  })
  await server.register(fastifyStatic, {
    root: builds,
    preCompressed: true,
    cacheControl: false,
    setHeaders: (reply, path) => {
      const forever = builds.some((build) => /^(_expo|assets)\b/.test(relative(build, path)))
      reply.header('Cache-Control', forever ? 'public, max-age=31536000, immutable' : 'no-cache')
    },
  })
}
