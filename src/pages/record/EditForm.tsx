import { useNavigation } from '@react-navigation/native'
import { useEffect, useRef, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import { useText } from '@/i18n/i18n'
import { selectedChannelAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import type { LabelRef } from '@/types/record'
import { showLoading, showMsg } from '@/utils/toast'
import { readSettings, saveSettings } from './item-settings'
import { RecordForm } from './RecordForm'
import { useSelection } from './useSelection'

/** Changes the settings of a record. */
export function EditForm({ id }: { id: string }) {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const [thumb, setThumb] = useState(-1)
  const [selection, setSelection] = useSelection()
  /** The lists that hold the record; null until all is read. */
  const [listsBefore, setListsBefore] = useState<readonly LabelRef[] | null>(null)
  const isSaving = useRef(false)

  useEffect(() => {
    let wanted = true
    readSettings(database, id).then(
      ({ thumb: rating, channels, labels, ranks }) => {
        if (!wanted) return
        setThumb(rating)
        setSelection({ labels, ranks })
        store.set(selectedChannelAtom, channels)
        setListsBefore(ranks)
      },
      (error: unknown) => console.warn('[record settings]:', error),
    )
    return () => {
      wanted = false
    }
  }, [database, id, setSelection])

  const save = async () => {
    if (!listsBefore || isSaving.current) return
    isSaving.current = true
    await showLoading(true)
    const channels = store.get(selectedChannelAtom)
    try {
      await saveSettings(database, id, { thumb, channels, ...selection }, listsBefore)
      showMsg(t('save_success'))
      if (navigation.isFocused()) navigation.goBack()
    } catch (error) {
      console.warn('[record settings]:', error)
      isSaving.current = false
      showMsg(t('save_failed'))
    }
  }

  return (
    <RecordForm
      title={t('record_item_setting')}
      itemId={id}
      thumb={thumb}
      onThumb={setThumb}
      selection={selection}
      onConfirm={save}
      ready={listsBefore !== null}
    />
  )
}
