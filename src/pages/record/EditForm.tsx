/*
 * Reads the stored settings of a record and lets them be changed and saved. EditForm does the
 * loading and retrying, and mounts SettingsForm only when there are settings, so that the inner
 * form can take its first state from them. Labels, lists and channels picked elsewhere arrive in
 * `picked` and override the stored ones. Saving passes both the chosen settings and those last
 * known as stored, so that the two can be compared.
 */
import { useEffect, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { useAlone } from '@/kit/useAlone'
import { useLeave } from '@/kit/useLeave'
import type { PickedSettings } from '@/types/routes'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { readSettings, type StoredSettings, saveSettings } from './item-settings'
import { RecordForm, RecordFormPage } from './RecordForm'
import { UnreadRecord } from './UnreadRecord'

interface Props {
  id: string
  picked: PickedSettings
}

/** Changes the settings of a record. */
export function EditForm({ id, picked }: Props) {
  const t = useText()
  const database = useDatabase()
  /** Undefined until they are read, null when they cannot be. */
  const [opened, setOpened] = useState<StoredSettings | null>()
  // Its value is not used for anything else; raising it makes the effect run again.
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks anew
  useEffect(() => {
    // Belongs to this run of the effect. The cleanup clears it, so a late answer for an earlier id
    // or attempt cannot replace the newer one.
    let wanted = true
    // The catch comes before `then`, so a failure becomes null and passes the same `wanted` check
    // as a success.
    readSettings(database, id)
      .catch((error: unknown) => {
        console.warn('[record settings]:', error)
        return null
      })
      .then((settings) => {
        if (wanted) setOpened(settings)
      })
    return () => {
      wanted = false
    }
  }, [database, id, attempt])

  const retry = () => {
    // Back to undefined first, so the loading state replaces the retry button while the next
    // attempt runs.
    setOpened(undefined)
    setAttempt(attempt + 1)
  }
  if (opened) return <SettingsForm id={id} opened={opened} picked={picked} />
  return (
    <RecordFormPage title={t('record_item_setting')}>
      <UnreadRecord failed={opened === null} onRetry={retry} />
    </RecordFormPage>
  )
}

function SettingsForm({ id, picked, ...props }: Props & { opened: StoredSettings }) {
  const t = useText()
  const database = useDatabase()
  const leave = useLeave()
  // The baseline against which a save is compared, kept as state because it moves on after each
  // successful save.
  const [opened, setOpened] = useState(props.opened)
  const [thumb, setThumb] = useState(opened.thumb)
  const [source, setSource] = useState(opened.source)
  const { alone } = useAlone()
  // Only undefined falls back to the stored value. An empty list counts as a choice, which is how
  // all labels can be taken off.
  const { labels = opened.labels, lists = opened.lists, channels = opened.channels } = picked
  const chosen = { thumb, labels, lists, channels, source }

  const save = async () => {
    try {
      await saveSettings(database, id, chosen, opened)
      // What was just saved becomes the baseline. If the form stays open and is confirmed again,
      // only later changes count as changes.
      setOpened(chosen)
      showMsg(t('save_success'))
      return leave()
    } catch (error) {
      tellFailure('record settings', error, 'save_failed')
      return false
    }
  }

  return (
    <RecordForm
      title={t('record_item_setting')}
      itemId={id}
      thumb={thumb}
      onThumb={setThumb}
      chosen={chosen}
      source={source}
      onSource={setSource}
      onConfirm={() => alone(() => whileLoading(save))}
    />
  )
}
