/*
 * Shows the form that makes a work a record and carries the add through. Stage, dates, rating and
 * drive file are local state, while labels, lists and channels arrive as route params. Confirming
 * first checks the dates, then builds the item and writes it; only after the write is the new item
 * published to the store and the form left. A failure ends in a message and changes none of the
 * local state.
 */
import { StackActions, useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { addWork } from '@/db/add-work'
import { StoreError } from '@/db/errors'
import { type Translate, useText } from '@/i18n/i18n'
import { failureText, knownReason } from '@/i18n/known-reason'
import { Segments } from '@/kit/Segments'
import { useAlone } from '@/kit/useAlone'
import { newItemDataAtom, scanTicketAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { DriveLink } from '@/types/record'
import type { RootParams } from '@/types/routes'
import { STAGES } from '@/utils/rounds'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { getStatusLabel } from '@/works/work-text'
import { DateCard } from './DateCard'
import { draftKey, keepDraft } from './edit/entry-draft'
import { newItemOf, type WorkToAdd } from './new-item'
import { RecordForm } from './RecordForm'
import { datesToSave, type RecordDates, type SavedDates } from './record-dates'

const NO_DATES: RecordDates = { stime: null, etime: null }
const IS_THERE = '已存在'

/**
 * A StoreError is answered from its code alone and is not logged. Other errors are logged, then
 * told by their known reason if there is one, or else by their message after the general failure
 * text.
 */
function addFailure(error: unknown, t: Translate): string {
  if (error instanceof StoreError) return error.code === 401 ? t('login_only') : IS_THERE
  console.warn('[Add Item ERROR]:', error)
  const reason = knownReason(error)
  // A sync that failed says nothing yet of the work.
  if (reason && reason !== 'person_sync_fail') return t(reason)
  const message = error instanceof Error ? error.message : String(error)
  return `${t('add_failed')}: ${failureText(error, message)}`
}

/** Makes a work a record. After a failure everything that was chosen is still there. */
export function AddForm({
  item: work,
  mode = 'todo',
  itemId,
  feedId,
  labels = [],
  lists = [],
  channels = [],
}: AddParams) {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const [stage, setStage] = useState(mode)
  const [dates, setDates] = useState(NO_DATES)
  const [thumb, setThumb] = useState(-1)
  const [source, setSource] = useState<DriveLink | null>(null)
  const { alone } = useAlone()

  // Returns true when this call left the form, and false when the user had already gone to another
  // screen. In that case `edit: true` turns the route into the edit form, so a second confirm
  // there saves settings and does not add again.
  const leave = (id: string): boolean => {
    if (!navigation.isFocused()) {
      // Whoever comes back to the form finds the settings of the new record in it.
      navigation.setParams({ item: { id }, edit: true })
      return false
    }
    // The form is replaced and not covered, so going back from the ticket does not lead to a form
    // whose work is already added.
    if (store.get(scanTicketAtom)) {
      navigation.dispatch(StackActions.replace('TicketEdit', { itemId: id }))
    } else navigation.goBack()
    return true
  }
  const add = async (work: WorkToAdd, saved: SavedDates) => {
    // Only the channel values go into the item; their labels are for display.
    const values = channels.map(({ value }) => value)
    try {
      const item = newItemOf(work, { thumb, channels: values, source, dates: saved })
      // A work that is already recorded does not throw here: `existed` is true and `id` is that of
      // the present record. Only the message differs, and the form is left in the same way.
      const { id, existed } = await addWork(database, item, { labels, lists }, { itemId, feedId })
      store.set(newItemDataAtom, { originId: work.id, work: item, id })
      const { uid } = store.get(userInfoAtom)
      // Reached only once addWork has resolved, so a failed add leaves the draft alone. A work
      // whose origin is not the user's own uid does not touch it either.
      if (work.origin === uid) keepDraft(draftKey(uid), undefined)
      showMsg(existed ? IS_THERE : t('add_success'))
      return leave(id)
    } catch (error) {
      showMsg(addFailure(error, t))
      return false
    }
  }
  const confirm = async () => {
    // A falsy result means that the dates do not pass for this stage; nothing is written then and
    // the user is asked to correct them.
    const saved = datesToSave(dates, stage)
    if (!work) return
    if (saved) await alone(() => whileLoading(() => add(work, saved)))
    else showMsg(t('form_validate_date'))
  }

  return (
    <RecordForm
      title={t('record_add_title')}
      thumb={thumb}
      onThumb={setThumb}
      chosen={{ labels, lists, channels }}
      source={source}
      onSource={setSource}
      onConfirm={work && confirm}
    >
      <Segments
        segments={STAGES.map((value) => ({
          value,
          label: getStatusLabel(work?.type, value, t),
        }))}
        value={stage}
        onChange={setStage}
        accessibilityLabel={t('status')}
        filled
        testID="record-status"
      />
      {stage !== 'todo' && <DateCard stage={stage} dates={dates} onChange={setDates} />}
    </RecordForm>
  )
}

type AddParams = NonNullable<RootParams['ItemDetail']>
