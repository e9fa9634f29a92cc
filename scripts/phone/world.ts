import { moveIn } from '../../outside/people/move-in.js'
import { startOutside } from '../../outside/server.js'
import { createServer } from '../../server/server.js'
import type { SharedListDetail, SharedListSummary } from '../../src/types/shared-list.js'
import type { Ask } from './files.js'
import { HOST } from './settings.js'

/** What the phone reaches: the app's server, full of people, and stand-ins for the outside sites. */
export class World {
  private requests = 0
  private token = ''

  private constructor(
    private readonly server: URL,
    private readonly outside: string,
    /** The last one that went out by e-mail. */
    readonly signInCode: () => string,
  ) {}

  static async start(folder: string): Promise<World> {
    let code = ''
    const print = (line: string) => {
      code = /\b\d{6}\b/.exec(line)?.[0] ?? code
    }
    const { address } = await startOutside()
    const server = await createServer({ folder, standIn: address, more: moveIn, print })
    const own = new URL(await server.listen({ port: 0, host: '127.0.0.1' }))
    return new World(own, address, () => code)
  }

  get isAsked(): boolean {
    return this.requests > 0
  }

  readonly ask: Ask = async (address, init) => {
    const { host, pathname, search } = new URL(address)
    const isOwn = host === HOST || host === this.server.host
    const headers = new Headers(init?.headers)
    if (isOwn) this.token = headers.get('Authorization') ?? this.token
    else headers.set('X-Outside-Host', host)
    this.requests++
    try {
      const target = new URL(pathname + search, isOwn ? this.server : this.outside)
      return await fetch(target, { ...init, headers })
    } finally {
      this.requests--
    }
  }

  /** Asks as the user of the phone does. */
  private async get<T>(path: string): Promise<T> {
    const headers = { Authorization: this.token }
    return (await (await this.ask(`https://${HOST}/api/${path}`, { headers })).json()).data
  }

  /** A shared list that the user has made. */
  async sharedListOf(user: string): Promise<SharedListDetail> {
    const lists = await this.get<SharedListSummary[]>('shared-lists')
    return this.get(`shared-lists/${lists.find(({ owner }) => owner === user)?.id}`)
  }
}
