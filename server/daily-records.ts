import type { FastifyInstance } from 'fastify'
import { type SqlBool, sql } from 'kysely'
import type { DailyRecord } from '@/types/community'
import { addDays, formatDateKey } from '@/utils/days'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { noteTimeOf } from './notes.js'
import type { Site } from './site.js'
import { COMPLETED } from './timeline.js'

declare module './database.js' {
  interface Tables {
    daily_records: { owner: string; days: number; latest: number }
  }
}

const DAY_MS = 24 * 60 * 60_000

const noteTime = noteTimeOf('feeds')

/** On how many days of yesterday's month users have recorded or finished a work or written openly. */
export function dailyRecords(api: FastifyInstance, { db, now }: Site): void {
  db.migrate('daily records', [
    `CREATE TABLE daily_records (
      owner TEXT PRIMARY KEY REFERENCES users (id) ON DELETE CASCADE,
      days INTEGER NOT NULL,
      latest INTEGER NOT NULL
    )`,
  ])

  const countDays = (today: Date) => {
    const yesterday = addDays(today, -1)
    const start = new Date(yesterday.getFullYear(), yesterday.getMonth(), 1).getTime()
    const end = addDays(today, 0).getTime()
    // Users go first: each one's days are read from an index.
    const works = (column: 'created_at' | 'etime') =>
      build
        .selectFrom('users')
        .crossJoin('user_items')
        .select(['users.id as owner', `user_items.${column} as time`])
        .whereRef('user_items.owner', '=', 'users.id')
        .where(`user_items.${column}`, '>=', start)
        .where(`user_items.${column}`, '<', end)
    const completed = works('etime').where(sql<SqlBool>`${sql.raw(COMPLETED)}`)
    const notes = build
      .selectFrom('users')
      .crossJoin('feeds')
      .select(['users.id as owner', noteTime.as('time')])
      .whereRef('feeds.owner', '=', 'users.id')
      .where('feeds.feed_type', '=', 0)
      .where(noteTime, '>=', start)
      .where(noteTime, '<', end)
    const all = works('created_at').unionAll(completed).unionAll(notes)
    const counted = build
      .selectFrom(all.as('moments'))
      .select([
        'owner',
        sql<number>`count(DISTINCT CAST((time - ${start}) / ${DAY_MS} AS INTEGER))`.as('days'),
        (row) => row.fn.max('time').as('latest'),
      ])
      .groupBy('owner')
    db.write(() => {
      db.run(build.deleteFrom('daily_records'))
      db.run(
        build.insertInto('daily_records').columns(['owner', 'days', 'latest']).expression(counted),
      )
    })
  }

  let countedOn = ''
  api.get('/record/daily', async ({ query }) => {
    const fields = new Input(query)
    const page = fields.count('page', 1, 10_000, 1)
    const size = fields.count('size', 1, 100, 20)
    const today = new Date(now())
    if (countedOn !== formatDateKey(today)) {
      countDays(today)
      countedOn = formatDateKey(today)
    }
    const rows = db.all(
      build
        .selectFrom('daily_records')
        .innerJoin('users', 'users.id', 'daily_records.owner')
        .select(['users.id', 'users.nickname', 'users.avatar', 'days', 'latest'])
        .orderBy('days', 'desc')
        .orderBy('latest', 'desc')
        .orderBy('users.id')
        .limit(size)
        .offset((page - 1) * size),
    )
    return ok(
      rows.map(
        ({ id: owner, nickname, avatar, days: record, latest }): DailyRecord => ({
          owner,
          nickname,
          avatar,
          record,
          updatedAt: formatDateKey(latest),
        }),
      ),
    )
  })
}
