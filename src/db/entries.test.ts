import { expect, test } from 'vitest'
import { toMillis } from '@/utils/days'
import { readLabels, readOptions, readRounds, readRoundTimes } from './entries'

test('lists and options of any form reach the screens in their types, and nothing known is lost', () => {
  const step = { step: '3', time: 1714521600000, stepImages: 'x', stepTitle: {}, mood: 'new' }
  expect(
    readRounds(JSON.stringify([null, { total: '12', stepInfo: [null, step], chase: 1 }])),
  ).toEqual([
    {},
    { total: 12, stepInfo: [{ step: 3, time: '2024-05-01T00:00:00.000Z', mood: 'new' }] },
  ])
  const whole = [
    { stime: null, etime: '', infinity: false, stepInfo: [], chase: { days: { 1: 2 } } },
  ]
  expect(readRounds(JSON.stringify(whole))).toEqual(whole)
  expect(readLabels('[5, {"id":7,"content":{}}]')).toEqual([{ id: '7', label: '', content: '' }])
  expect(readOptions('{"type":"channel","img":{},"relativeTypes":"x","priority":"4"}')).toEqual({
    type: 'channel',
    priority: 4,
  })
  expect(readOptions('[1]')).toEqual({})
})

test.each([
  '[{"stime":"2024-05-01T00:00:00Z","etime":1714608000000,"stepInfo":[{"time":"2024-05-02"},{}]}]',
  '[null,{"stime":null,"etime":{},"stepInfo":"x"},{"stepInfo":[null,5,{"time":[1]}]}]',
  '{"stime":1}',
  'x',
])('whoever counts rounds finds the times that everybody finds: %s', (column) => {
  const expected = readRounds(column).map(({ stime, etime, stepInfo = [] }) => ({
    stime: toMillis(stime),
    etime: toMillis(etime),
    stepInfo: stepInfo.map(({ time }) => ({ time: toMillis(time) })),
  }))
  expect(readRoundTimes(column)).toEqual(expected)
})
