import { createServer } from '../../server/server.js'
import type { Site } from '../../server/site.js'
import { works } from '../../src/bench/fixture.js'
import {
  duration,
  type Figure,
  longestTask,
  type Measurement,
  measure,
} from '../../src/bench/measure.js'

const LONG = 60_000
/** As many as a device sends at once. */
const SENT = 500

/** What the server takes: lists and objects as JSON texts. */
const rows = works(LONG).map((work) =>
  Object.fromEntries(
    Object.entries(work).map(([name, value]) => [
      name,
      typeof value === 'object' ? JSON.stringify(value) : value,
    ]),
  ),
)

/** A user whose device sends changes. */
class User {
  private since = 0
  private readonly account
  private readonly token

  constructor(
    private readonly server: Awaited<ReturnType<typeof createServer>>,
    { accounts, tokens }: Site,
  ) {
    this.account = accounts.create({})
    this.token = tokens.signIn(this.account.id).grant.access_token
  }

  async ask(path: string, payload?: object): Promise<string> {
    const answer = await this.server.inject({
      method: payload ? 'POST' : 'GET',
      url: `/api/${path}`,
      headers: { Authorization: this.token },
      payload,
    })
    if (answer.statusCode !== 200) throw new Error(`${path}: ${answer.body}`)
    return answer.body
  }

  /** Each user has rows of their own. */
  async keep(works: typeof rows): Promise<void> {
    const owner = this.account.id
    const user_items = works.map((work) => ({ ...work, id: `${owner}-${work.id}` }))
    const push = { owner, id: `${this.since}`, since: this.since, updated: {}, deleted: {} }
    const { data } = JSON.parse(await this.ask('push', { ...push, created: { user_items } }))
    this.since = data.time
  }

  /** Twenty shared lists, with a hundred works of the record in each. */
  async shareLists(): Promise<string[]> {
    const answers = Array.from({ length: 20 }, async (_, list) => {
      const { data } = JSON.parse(await this.ask('shared-lists', { title: `${list}` }))
      const added = rows.slice(list * 100, (list + 1) * 100).map(({ id }) => ({
        clientKey: `${id}`,
        userItemId: `${this.account.id}-${id}`,
      }))
      await this.ask(`shared-lists/${data.id}/items/patch`, { added, removed: [], order: [] })
      return data.id
    })
    return Promise.all(answers)
  }

  calendar(): Promise<string> {
    return this.ask(`calendar/feed?id=${btoa(this.account.username)}`)
  }
}

interface Users {
  long: User
  /** Whose device sends works, which is what others may have to wait for. */
  short: User
}

let type = 0
let lists: Promise<string[]> | undefined

const MEASUREMENTS: Measurement<Users>[] = [
  {
    name: 'Server: one change to 60,000 works',
    run: ({ long }) => duration(() => long.keep(rows.slice(0, 1))),
    bare: ({ short }) => duration(() => short.keep(rows.slice(0, 1))),
    most: 3,
  },
  {
    name: 'Server: twenty shared lists',
    run: async ({ long }) => {
      lists ??= long.shareLists()
      const ids = await lists
      return duration(() => Promise.all(ids.map((id) => long.ask(`shared-lists/${id}`))))
    },
    bare: ({ short }) => duration(() => short.keep(rows.slice(0, SENT))),
    most: 4,
  },
  ...[
    // Each type is counted when it is first asked for.
    { name: 'the search tab', work: ({ short }: Users) => short.ask(`discover?type=${++type}`) },
    { name: 'a calendar', work: ({ long }: Users) => long.calendar() },
    { name: 'a closed account', work: ({ long }: Users) => long.ask('deactivate'), runs: 1 },
  ].map(({ name, work, runs = 5 }) => ({
    name: `Server: others wait for ${name}`,
    run: (users: Users) => longestTask(() => work(users)),
    bare: ({ short }: Users) => longestTask(() => short.keep(rows.slice(0, SENT))),
    most: 4,
    runs,
  })),
]

/** How long one caller holds up all others, against a device that sends some works. */
export async function serverFigures(folder: string, chosen: readonly string[]): Promise<Figure[]> {
  const measurements = MEASUREMENTS.filter(
    ({ name }) => chosen.length === 0 || chosen.some((start) => name.startsWith(start)),
  )
  if (measurements.length === 0) return []
  let site: Site | undefined
  const server = await createServer({
    folder,
    more: (_server, its) => {
      site = its
    },
  })
  try {
    if (!site) throw new Error('the server has no site')
    const users = { long: new User(server, site), short: new User(server, site) }
    for (let start = 0; start < LONG; start += SENT) {
      await users.long.keep(rows.slice(start, start + SENT))
    }
    const figures: Figure[] = []
    for (const measurement of measurements) figures.push(await measure(users, measurement))
    return figures
  } finally {
    await server.close()
  }
}
