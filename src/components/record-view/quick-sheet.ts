import type { Translate } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { ActionSheet } from '@/utils/overlays'
import type { RecordItem } from './record-item'

/** Stores a new current round of a record. */
export type UpdateRecord = (item: RecordItem, round: TimeInfoRound) => void

/** Offers to start or to finish the current round; a finished one has nothing to offer. */
export function showRecordActionSheet(
  item: RecordItem,
  update: UpdateRecord | undefined,
  t: Translate,
): void {
  const round = item.timeInfo[0] ?? {}
  if (!update || round.etime) return
  const start = () => update(item, { ...round, stime: new Date().toISOString() })
  const finish = () => {
    const now = new Date().toISOString()
    update(item, { ...round, stime: round.stime || now, etime: now })
  }
  const actions = [
    ...(round.stime ? [] : [{ label: t('record_start').trim(), run: start }]),
    { label: t('record_finish').trim(), run: finish },
  ]
  ActionSheet.show({
    options: actions.map(({ label }) => label),
    onPress: (index) => actions[index]?.run(),
  })
}
