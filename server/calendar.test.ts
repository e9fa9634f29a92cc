import { expect, test } from 'vitest'
import { startTestServer } from './test-server.js'

const addressOf = (name: string): string =>
  `calendar/feed?id=${encodeURIComponent(Buffer.from(name).toString('base64'))}`

async function startWithRecord() {
  const server = await startTestServer()
  const { access_token, properties } = await server.enter('lin@example.com')
  const day = (date: string) => new Date(`${date}T23:30`).toISOString()
  const rounds = [
    { stime: day('2024-05-01'), etime: day('2024-05-09') },
    { stime: day('2020-02-01'), etime: day('2020-02-29') },
  ]
  const row = { owner: properties.id, type: 1, desc: 'secret' }
  const user_items = [
    {
      id: `${properties.id}-a`,
      title: '书, "一"; 二\n三',
      etime: Date.parse(day('2024-05-09')),
      time_info: JSON.stringify(rounds),
    },
    { id: `${properties.id}-b`, title: 'Unfinished', stime: Date.parse(day('2024-01-01')) },
  ]
  let since = 0
  const push = async (rows: object[]) => {
    const created = { user_items: rows.map((each) => ({ ...row, ...each })) }
    const { id: owner } = properties
    const body = { owner, id: `push ${since}`, since, created, updated: {}, deleted: {} }
    const answer = await server.call('push', access_token, body)
    expect(answer.body.code).toBe(200)
    since = answer.body.data.time
  }
  await push(user_items)
  const read = async (name: string) => {
    const response = await fetch(`${server.address}/api/${addressOf(name)}`)
    return { response, text: await response.text() }
  }
  return { ...server, push, read, username: properties.username }
}

test('a calendar app gets the last day of each round, and nothing else of the record', async () => {
  const { read, username } = await startWithRecord()
  const { response, text } = await read(username)
  expect(response.headers.get('Content-Type')).toContain('text/calendar')
  expect(text.match(/DTSTART.*/g)?.map((line) => line.trim())).toEqual([
    'DTSTART;VALUE=DATE:20240509',
    'DTSTART;VALUE=DATE:20200229',
  ])
  expect(text).toContain('SUMMARY:书\\, "一"\\; 二\\n三')
  expect(text).not.toMatch(/Unfinished|secret/)
  // Otherwise every look of the calendar app would double its entries.
  expect((await read(username)).text.match(/UID:.*/g)).toEqual(text.match(/UID:.*/g))
})

test('long titles and countless rounds neither fill the calendar nor hold others up', async () => {
  const { read, username, push } = await startWithRecord()
  const round = (i: number) => ({ etime: new Date(Date.UTC(2000, 0, 20_000 - i)).toISOString() })
  const rounds = Array.from({ length: 5000 }, (_, i) => round(i))
  await push([{ id: 'many', title: '长'.repeat(400), time_info: JSON.stringify(rounds) }])
  const { text } = await read(username)
  const lines = text.split('\r\n')
  expect(lines.filter((line) => line === 'BEGIN:VEVENT')).toHaveLength(202)
  expect(Math.max(...lines.map((line) => Buffer.byteLength(line)))).toBeLessThanOrEqual(75)
  expect(text.replaceAll('\r\n ', '')).toContain(`SUMMARY:${'长'.repeat(300)}\r\n`)
})

test('names cannot be tried without end', async () => {
  const { read, username, clock, enter } = await startWithRecord()
  const other = (await enter('wu@example.com')).properties.username
  await read(username)
  const statuses: number[] = []
  for (let i = 0; i < 21; i += 1) statuses.push((await read(`guess${i}`)).response.status)
  expect(new Set(statuses.slice(0, 20))).toEqual(new Set([404]))
  expect(statuses[20]).toBe(429)
  // Who has got the calendar before is not locked out by a neighbour.
  expect((await read(username)).response.status).toBe(200)
  expect((await read(other)).response.status).toBe(429)
  clock.now += 10 * 60_000 + 1
  expect((await read(other)).response.status).toBe(200)
})
