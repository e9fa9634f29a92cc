import type { Translate } from '@/i18n/i18n'
import { ActionSheet } from '@/utils/overlays'
import { type ChangeRounds, finishRound, isValidTime, startRound } from '@/utils/rounds'
import type { RecordItem } from './record-item'

/** Changes the rounds of a record as they are in the store. */
export type UpdateRecord = (item: RecordItem, change: ChangeRounds) => void

// Another page or device may have been quicker than the choice.
const start: ChangeRounds = (rounds) =>
  isValidTime(rounds[0]?.stime) || isValidTime(rounds[0]?.etime) ? rounds : startRound(rounds)
const finish: ChangeRounds = (rounds) =>
  isValidTime(rounds[0]?.etime) ? rounds : finishRound(rounds)

/** Offers to start or to finish the current round; a finished one has nothing to offer. */
export function showRecordActionSheet(
  item: RecordItem,
  update: UpdateRecord | undefined,
  t: Translate,
): void {
  const round = item.timeInfo[0] ?? {}
  if (!update || round.etime) return
  const actions = [
    ...(round.stime ? [] : [{ label: t('record_start').trim(), change: start }]),
    { label: t('record_finish').trim(), change: finish },
  ]
  ActionSheet.show({
    options: actions.map(({ label }) => label),
    onPress: (index) => {
      const chosen = actions[index]
      if (chosen) update(item, chosen.change)
    },
  })
}
