/*
 * Checks how label rows are sorted into a catalogue, and how a filter reads as chips. Both work on
 * plain values built in the tests.
 */
import { expect, test } from 'vitest'
import { t } from '@/i18n/i18n'
import type { LabelOptions } from '@/types/record'
import { catalogueOf, NO_LABELS } from '@/views/records/label-catalogue'
import { createEmptyRecordFilter } from '@/views/records/record-filter'
import { filterChips } from './filter-chips'

test('labels, groups with labels and channels are told apart and put in order', () => {
  // The content is the id in capitals, so a mix-up of the two would show.
  const row = (id: string, options: LabelOptions) => ({ id, content: id.toUpperCase(), options })
  const catalogue = catalogueOf([
    row('plain', {}),
    row('first', { type: 'item', labelPriority: 2, groupId: 'g2' }),
    row('second', { type: 'item', labelPriority: 1, groupId: 'g1' }),
    row('empty', { labelGroup: true, groupOrder: 9 }),
    row('g1', { labelGroup: true }),
    row('g2', { labelGroup: true, groupOrder: 1 }),
    row('qq', { type: 'channel' }),
  ])
  const ids = (list: readonly { id: string }[]) => list.map(({ id }) => id)
  // The higher labelPriority leads, 2 before 1, and a label without one comes last. A row with no
  // type counts as a label.
  expect(ids(catalogue.labels)).toEqual(['first', 'second', 'plain'])
  // The group "empty" is missing in spite of its groupOrder, as no label names it. A group with an
  // order precedes one without.
  expect(ids(catalogue.groups)).toEqual(['g2', 'g1'])
  expect(ids(catalogue.channels)).toEqual(['qq'])
  expect(catalogue.groupLabelMap.get('g1')).toEqual(new Set(['second']))
})

test('chips say what is filtered by; what was deleted shows its id', () => {
  // The later spreads overwrite the empty filter, so itemGroup stays inactive and must give no
  // chip.
  const filter = {
    ...createEmptyRecordFilter(),
    ...{ selectYear: 2019, type: 2 as const, mode: 'done' as const, thumb: 4.5, itemShia: 2 },
    ...{ itemChannel: 'unset', itemLabel: 'gone' },
  }
  const texts = filterChips(filter, NO_LABELS, t).map(({ text }) => text)
  // The channel comes before the pass although the filter names it later: the order is that of
  // filterChips. NO_LABELS does not know "gone", so the id itself is shown.
  expect(texts).toEqual(['2019', '影视', '已完成', '★4.5', '无渠道', '二刷', 'gone'])
  expect(filterChips(createEmptyRecordFilter(), NO_LABELS, t)).toEqual([])
})
