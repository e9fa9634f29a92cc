/*
 * Opens the action sheet on a plain copy of a record, changes the stored rounds behind its back,
 * then presses the first option and compares what the store holds. The copy has a round that is
 * begun but not ended, so option 0 is the one that finishes it.
 */
import { expect, test, vi } from 'vitest'
import { databaseWith } from '@/db/test-database'
import { setUserItemTimeById } from '@/db/user-items'
import { t } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { ActionSheet, type ActionSheetOptions } from '@/utils/overlays'
import { showRecordActionSheet } from './quick-sheet'

const SHOWN: TimeInfoRound = { stime: '2024-05-01T08:00:00.000Z', etime: '' }
const STEP = { step: 3, time: '2024-05-02T08:00:00.000Z' }
const ENDED = '2024-05-03T08:00:00.000Z'

test.each<[elsewhere: TimeInfoRound, after: TimeInfoRound]>([
  [
    { ...SHOWN, stepInfo: [STEP] },
    { ...SHOWN, stepInfo: [STEP], etime: '2024-06-01T00:00:00.000Z' },
  ],
  [
    { ...SHOWN, etime: ENDED },
    { ...SHOWN, etime: ENDED },
  ],
])('what another page changes while the sheet is open stays: %j', async (elsewhere, after) => {
  // The first row expects this very instant as its end, so the clock has to stand still before the
  // press.
  vi.setSystemTime('2024-06-01T00:00:00.000Z')
  const database = await databaseWith([
    { time_info: [SHOWN], stime: Date.parse(SHOWN.stime ?? '') },
  ])
  const find = () => database.get('user_items').find('item0')
  const sheet: ActionSheetOptions[] = []
  ActionSheet.setHost({ show: (options) => sheet.push(options), hide: () => {} })
  let written: Promise<void> | undefined
  showRecordActionSheet(
    (await find()).toPureData(),
    ({ id }, change) => {
      written = setUserItemTimeById(database, id, change)
    },
    t,
  )
  // Comes after the sheet took its copy and before the press. In the second row the stored round
  // has ended by then, so the change hands it back and ENDED survives.
  await setUserItemTimeById(database, 'item0', () => [elsewhere])
  sheet[0]?.onPress(0)
  await written
  expect((await find()).timeInfo).toEqual([after])
  vi.useRealTimers()
})
