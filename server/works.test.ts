import { expect, test } from 'vitest'
import { startTestServer } from './test-server.js'

test('what one app reports of a work helps another one that knows its title and year', async () => {
  const { call, enter } = await startTestServer()
  const { access_token: lin } = await enter('lin@example.com')
  const { access_token: wu } = await enter('wu@example.com')
  const ask = async (token: string, more: object = {}) => {
    const work = { title: '活着', type: 1, year: 1993, ...more }
    const { status, body } = await call('search', token, work)
    return status === 200 ? body.data : status
  }
  const origin = { douban: '1234567' }
  const info = { authors: ['余华'], pages: 191, desc: '福贵的一生' }

  expect(await ask(lin)).toBeNull()
  await ask(lin, { origin, info })
  expect(await ask(wu)).toMatchObject(info)
  expect(await ask(wu, { origin, title: '活着(精装)', year: null })).toMatchObject(info)
  expect(await ask(wu, { origin, info: { desc: 'Nonsense' } })).toMatchObject(info)
  await ask(wu, { info: { desc: 'Nonsense' } })
  expect(await ask(lin)).toMatchObject(info)
  expect(await ask(wu, { year: 2012 })).toBeNull()
  expect(await ask(wu, { info: { authors: 'nobody' } })).toBe(400)
  expect(await ask('')).toBe(401)
})

test('a false report is outvoted, and stays so when its reporter repeats it or an account closes', async () => {
  const { call, enter } = await startTestServer()
  const users = await Promise.all(['lin', 'wu', 'chen'].map((name) => enter(`${name}@example.com`)))
  const [lin = '', wu = '', chen = ''] = users.map(({ access_token }) => access_token)
  const report = async (token: string, desc?: string, title = '活着') => {
    const info = desc && { desc }
    const origin = { douban: '1234567' }
    return (await call('search', token, { title, type: 1, origin, info })).body.data?.desc
  }
  expect(await report(lin, 'Nonsense')).toBe('Nonsense')
  expect(await report(lin, 'Nonsense', '活着 (again)')).toBe('Nonsense')
  expect(await report(wu, '福贵的一生')).toBe('Nonsense')
  expect(await report(chen, '福贵的一生')).toBe('福贵的一生')
  expect((await call('deactivate', lin)).status).toBe(200)
  expect(await report(wu)).toBe('福贵的一生')
})

test('each user has one say about a work, the last', async () => {
  const { call, enter } = await startTestServer()
  const users = await Promise.all(['lin', 'wu'].map((name) => enter(`${name}@example.com`)))
  const [lin = '', wu = ''] = users.map(({ access_token }) => access_token)
  const ask = async (token: string, title: string, number: string, desc?: string) => {
    const origin = { douban: number }
    const info = desc && { desc }
    return (await call('search', token, { title, type: 1, origin, info })).body.data?.desc
  }
  await ask(lin, 'one', '7', 'typed in a hurry')
  expect(await ask(lin, 'two', '7', '福贵的一生')).toBe('福贵的一生')
  expect(await ask(wu, 'three', '7')).toBe('福贵的一生')
  await ask(lin, 'one', '8', 'of another edition')
  expect(await ask(wu, 'one', '')).toBe('of another edition')
})

test('reports count towards the space of their account, and whoever has none left still gets answers', async () => {
  const { call, enter } = await startTestServer({ accountSpace: 10_000 / 2 ** 30 })
  const { access_token: lin } = await enter('lin@example.com')
  const { access_token: wu } = await enter('wu@example.com')
  const ask = async (token: string, title: string, info?: object) =>
    (await call('search', token, { title, type: 1, info })).body.data
  const info = { desc: 'x'.repeat(4000) }
  expect(await ask(lin, 'one', info)).toMatchObject(info)
  expect(await ask(lin, 'two', info)).toMatchObject(info)
  expect(await ask(lin, 'three', info)).toBeNull()
  expect(await ask(wu, 'three', info)).toMatchObject(info)
  expect(await ask(lin, 'three')).toMatchObject(info)
})
