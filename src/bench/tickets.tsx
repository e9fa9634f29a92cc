/*
 * Measures the ticket tab with 2,000 tickets: the time to the first stub, and the longest task
 * while the list scrolls to its end. The tickets go into the store around each measurement and are
 * deleted after it, outside the time that the inner work takes. The baseline reads the same rows
 * without a screen, and parses their JSON as well.
 */
import type { Database } from '@/db/database'
import type { NewRow } from '@/db/writer'
import { TicketTabScreen } from '@/pages/ticket/TicketTabScreen'
import { bareRead } from './bare'
import { OWNER, WORKS, workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { inSight, nextFrame, onStage } from './stage'

const LIST = '[data-testid="ticket-list"]'
const STUB = '[data-testid="ticket-stub"]'
const TICKETS = 2000
const DAY_MS = 86_400_000

/**
 * Spreads the tickets evenly over the works, one a day from 1 January 2012. With 10,000 works,
 * ticket 3 belongs to work 15. WORKS has to be a multiple of TICKETS, or the index is no whole
 * number.
 */
const tickets = (): NewRow<'tickets'>[] =>
  Array.from({ length: TICKETS }, (_, n) => ({
    id: `ticket-${n}`,
    owner: OWNER,
    user_item_id: workId((n * WORKS) / TICKETS),
    type: 2,
    info: { row: String(1 + (n % 20)), seat: String(1 + (n % 30)) },
    detail: { scanImage: '' },
    ticket_time: {
      date: new Date(Date.UTC(2012, 0, 1, 11, 5) + n * DAY_MS).toISOString(),
      cinema: `万达影城 ${n % 40}`,
      hall: `${1 + (n % 9)}号厅`,
      price: String(30 + (n % 60)),
      bgColor: '#FF3B30',
      bgType: n % 4 ? 'cover' : 'color',
      movieType: '2D',
      movieLanguage: '普通话',
    },
    created_at: Date.UTC(2012, 0, 1) + n * DAY_MS,
  }))

/** The other measurements know of no tickets. */
async function withTickets(database: Database, work: () => Promise<number>): Promise<number> {
  await database.write((writer) => writer.insert('tickets', tickets()))
  try {
    return await work()
  } finally {
    // Empties the whole table, not just the rows from above, and does so even when the work fails.
    await database.raw('DELETE FROM tickets')
  }
}

const bareTickets = (database: Database): Promise<number> =>
  withTickets(database, () =>
    duration(async () => {
      // A raw query gives the JSON columns as text, so the baseline has to parse the three of them
      // itself.
      const rows = await database.raw<Record<string, string>>('SELECT * FROM tickets')
      for (const { info, detail, ticket_time } of rows) {
        for (const text of [info, detail, ticket_time]) JSON.parse(text ?? '')
      }
      // The works that the tickets belong to are read too, so that the baseline covers both
      // tables.
      await bareRead(database, 'id IN (SELECT user_item_id FROM tickets)')
    }),
  )

const atTickets = (
  database: Database,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> =>
  withTickets(database, () =>
    onStage(database, <TicketTabScreen />, () => inSight(STUB) !== null, work),
  )

const STRIDE = 400

const fling = (database: Database): Promise<number> =>
  atTickets(database, () =>
    longestTask(async () => {
      // Starts from the stub in the middle of the screen and goes up to its list, so that the list
      // scrolled is the one in sight.
      const list = inSight(STUB)?.closest(LIST)
      while (list && list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
        list.scrollBy(0, STRIDE)
        await nextFrame()
      }
    }),
  )

export const TICKET_MEASUREMENTS: Measurement[] = [
  {
    name: 'Tickets: first stubs',
    run: (database) => atTickets(database, (openingMs) => openingMs),
    bare: bareTickets,
    most: 3,
  },
  { name: 'Tickets: longest task of a fling', run: fling, most: 100, runs: 3 },
]
