import type { FastifyInstance } from 'fastify'
import type { MessageCount } from '@/types/server'
import { ok } from './api.js'
import { build } from './database.js'
import type { Site } from './site.js'

declare module './database.js' {
  interface Tables {
    messages: {
      id: string
      /** Who is told. */
      uid: string
      type: number
      content: string
      read: number
      time: number
    }
  }
}

export function messages(api: FastifyInstance, { db }: Site): void {
  db.migrate('messages', [
    `CREATE TABLE messages (
      id TEXT PRIMARY KEY,
      uid TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
      type INTEGER NOT NULL,
      content TEXT NOT NULL,
      read INTEGER NOT NULL,
      time INTEGER NOT NULL
    );
    CREATE INDEX messages_unread ON messages (uid, read, time);`,
  ])

  api.get('/message/get_count', async (request) => {
    const unread = build
      .selectFrom('messages')
      .select((row) => row.fn.countAll<number>().as('total'))
      .where('uid', '=', request.uid)
      .where('read', '=', 0)
    const count: MessageCount = db.first(unread) ?? { total: 0 }
    return ok(count)
  })
}
