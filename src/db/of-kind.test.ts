/*
 * Holds `ofKind`, which picks rows by an SQL expression, against `kindOf`, which judges a row once
 * it is read. Each options text below goes through both, so a rule changed on one side alone shows
 * up here.
 */
import { expect, test } from 'vitest'
import { kindOf, type LabelRowKind } from '@/utils/label-kinds'
import { ofKind } from './of-kind'
import { databaseWith, ME } from './test-database'

const KINDS: readonly LabelRowKind[] = ['label', 'group', 'list', 'channel', 'collected']

test('a query finds the rows that are of the kind once they are read', async () => {
  const database = await databaseWith()
  const stored: [options: string, kind: LabelRowKind][] = [
    ['{"type":"item","img":"ranking"}', 'label'],
    ['{}', 'label'],
    ['', 'label'],
    ['{"type":"ranking"', 'label'],
    ['["ranking"]', 'label'],
    ['{"type":"later"}', 'label'],
    ['{"labelGroup":false}', 'label'],
    ['{ "labelGroup": true, "groupOrder": 2 }', 'group'],
    ['{"labelGroup":1}', 'group'],
    ['{ "type" : "ranking", "desc": "channel" }', 'list'],
    ['{"source":"favorite","type":"channel"}', 'channel'],
    ['{"type":"favorite","desc":"\\"ranking\\""}', 'collected'],
  ]
  await database.write(async (writer) => {
    await writer.insert(
      'user_labels',
      stored.map((_, i) => ({ id: `${i}`, owner: ME, content: 'x' })),
    )
    // Set by plain SQL so that the column holds exactly the listed text, even where it is no valid
    // JSON, like the one with its closing brace cut off.
    for (const [i, [options]] of stored.entries()) {
      await writer.run('UPDATE user_labels SET options = ? WHERE id = ?', [options, `${i}`])
    }
  })
  for (const kind of KINDS) {
    const rows = await database
      .get('user_labels')
      .query((query) => ofKind(query, kind))
      .fetch()
    // The position is the id: 0 to 6 are labels, 7 and 8 groups, then one row for each other kind.
    const expected = stored.flatMap(([, own], i) => (own === kind ? [`${i}`] : []))
    expect(rows.map(({ id }) => id)).toEqual(expected)
    expect(new Set(rows.map(kindOf))).toEqual(new Set([kind]))
  }
})
