import type { FastifyInstance } from 'fastify'
import { COMPLAINTS } from '@/types/community'
import { ONCE, ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { Limiter } from './limiter.js'
import { readableNotes } from './notes.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

declare module './database.js' {
  interface Tables {
    complaints: {
      /** ISO text. */
      time: string
      category: string
      message: string
      /** What the note said then: its author can change it. */
      note: string
      feed: string
      author: string
      reporter: string
    }
  }
}

const DAY = 24 * 60 * 60_000
const MOST_IN_A_DAY = 30
const MOST_SHOWN = 2000

/** What users report of notes. Whoever runs the server reads it in the table. */
export function complaints(api: FastifyInstance, { answers, db, now }: Site): void {
  const sent = new Limiter(now, MOST_IN_A_DAY, DAY)
  db.migrate('complaints', [
    `CREATE TABLE complaints (
      time TEXT NOT NULL,
      category TEXT NOT NULL,
      message TEXT NOT NULL,
      note TEXT NOT NULL,
      feed TEXT NOT NULL REFERENCES feeds (id) ON DELETE CASCADE,
      author TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
      reporter TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE
    );
    CREATE INDEX complaints_feed ON complaints (feed);
    CREATE INDEX complaints_author ON complaints (author);
    CREATE INDEX complaints_reporter ON complaints (reporter);`,
  ])

  api.post('/user/upload_complaint', ONCE, async (request) => {
    const { body, uid } = request
    const fields = new Input(body)
    const feed = fields.text('feed', 64)
    const message = fields.text('message', 1000)
    const category = fields.text('category', 20)
    if (!COMPLAINTS.some((known) => known === category)) {
      throw new Refusal(400, 'category must be one of the known ones')
    }
    const note = db.first(
      readableNotes(uid)
        .select((row) => [
          'feeds.owner',
          row.fn<string>('substr', ['feeds.content', row.val(1), row.val(MOST_SHOWN)]).as('text'),
        ])
        .where('feeds.id', '=', feed),
    )
    if (!note) throw new Refusal(404, 'there is no such note')
    if (sent.isFull(uid)) throw new Refusal(429, 'too many reports')
    sent.count(uid)
    const time = new Date(now()).toISOString()
    const told = { note: note.text, feed, author: note.owner, reporter: uid }
    return answers.write(request, () => {
      db.run(build.insertInto('complaints').values({ time, category, message, ...told }))
      return ok()
    })
  })
}
