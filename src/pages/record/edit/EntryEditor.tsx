/*
 * Runs the form for a new or an existing work: cards show the values, sheets edit those that have
 * no input on the page, and the header saves. useEntry holds the values and the draft, and the
 * cards share one set of props to read and change them. Saving checks the form, asks about edits
 * made under another type, then writes and leaves through the leave guard. An existing record is
 * stored here, whereas a new work is passed on to its detail screen.
 */
import { StackActions, useNavigation } from '@react-navigation/native'
import { useRef } from 'react'
import { type TextInput, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { builtKey, useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { column } from '@/kit/frames'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { useHandedBack } from '@/kit/useHandedBack'
import { createStyles } from '@/theme/styles'
import type { RootParams } from '@/types/routes'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { fieldText } from '@/works/entry-fields'
import type { EntryKey } from '@/works/entry-layouts'
import { pickCover } from '../cover/pick-cover'
import { useLeaveGuard } from '../useLeaveGuard'
import { CoverSheet } from './CoverSheet'
import { CreditsCard } from './CreditsCard'
import type { SheetFrame } from './EntrySheet'
import { type EntryDraft, keepDraft } from './entry-draft'
import { firstProblem } from './entry-form'
import type { EntryPart } from './entry-part'
import { FactsCard } from './FactsCard'
import { FieldSheet } from './FieldSheet'
import { IdentityRow } from './IdentityRow'
import { newWork, saveRecord } from './save-entry'
import { regionalDates, useEntry } from './useEntry'
import { useSheet } from './useSheet'
import type { StoredRecord } from './useStoredRecord'

interface Props {
  params: NonNullable<RootParams['UserItemEdit']>
  /** Null for a new work. */
  record: StoredRecord | null
  uid: string
  draft: EntryDraft | undefined
  draftKey: string
}

export function EntryEditor({ params, record, uid, draft, draftKey }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const database = useDatabase()
  const entry = useEntry({ params, record, uid, draft, draftKey })
  const { form, dirty, otherEdits, change, setCover } = entry
  const { fields, values, opening } = form
  const { sheet, open, close, onDismiss } = useSheet()
  // The text inputs mounted at the moment, by field, so that a failed check can put the cursor in
  // the right one. A ref suffices because nothing drawn depends on it.
  const inputs = useRef(new Map<EntryKey, TextInput>())
  const { busy: saving, alone } = useAlone()
  const label = (key: EntryKey) => t(fields.labels[key])
  const typeName = t(builtKey(`tab_${fields.type}`))

  /** Whether the editor is left: another screen may lie over it by then. */
  const write = async (): Promise<boolean> => {
    if (record) {
      // The draft goes only after the record is stored: if saving throws, the lines below are
      // skipped and the user's edits survive.
      await saveRecord(database, entry, record, params, uid)
      keepDraft(draftKey, undefined)
      showMsg(t('save_success'))
      if (navigation.isFocused()) leave(() => navigation.goBack())
    } else {
      // The draft stays until the record form has added the work.
      const item = await newWork(entry, uid)
      // Takes the editor's place in the stack, so going back from the detail screen does not
      // return to this form.
      const add = StackActions.replace('ItemDetail', { item })
      if (navigation.isFocused()) leave(() => navigation.dispatch(add))
    }
    return navigation.isFocused()
  }
  // The flag is set when the user has confirmed saving despite edits under another type. That
  // second call repeats the other checks and skips just the question.
  const save = async (onlyThisType = false) => {
    if (saving || !dirty) return
    const problem = firstProblem(t, form)
    if (problem) {
      showMsg(problem.message)
      // A field with an input on the page gets the focus; for one without, such as a credit, its
      // sheet opens instead.
      const input = inputs.current.get(problem.field)
      if (input) input.focus()
      else open(problem.field)
      return
    }
    if (otherEdits && !onlyThisType) {
      Alert.show({
        title: t('entry_switch', { type: typeName }),
        message: t('entry_switch_hint'),
        buttons: [
          { text: t('entry_keep') },
          { text: t('save'), style: 'primary', onPress: () => void save(true) },
        ],
      })
      return
    }
    // The first check in save reads the saving flag of its own render, while alone guards the
    // writing itself. A failure is told to the user here and ends as false, so the form stays open
    // for another try.
    await alone(async () => {
      try {
        return await write()
      } catch (error) {
        tellFailure('entry save', error, 'save_failed')
        return false
      }
    })
  }
  // Edits under another type count as unsaved too, but saving is offered on leaving only when the
  // current type has changes. An open sheet counts as busy, even one that is present but no longer
  // visible.
  const leave = useLeaveGuard({
    unsaved: dirty || otherEdits,
    busy: saving || sheet !== null,
    save: dirty ? () => void save() : undefined,
    discard: () => keepDraft(draftKey, undefined),
  })

  // The gallery returns its choice through the route's params; this passes it to setCover, the
  // same way in as for a photo picked directly.
  useHandedBack('pickedCover', params.pickedCover, setCover)

  // The gallery needs the id of a stored record to load its covers. A new work has none, so its
  // cover comes straight from the photo library, and null from there leaves the present cover
  // alone.
  const chooseCover = async () => {
    if (record) {
      const coverTitle = label('cover')
      navigation.navigate('UserItemGallery', { id: record.id, draft: true, coverTitle })
      return
    }
    const photo = await pickCover()
    if (photo) setCover({ uri: photo.path, photo })
  }

  const part: EntryPart = {
    form,
    change,
    open,
    held: saving,
    // React calls a ref with null when the input unmounts; deleting the entry then keeps save from
    // focusing an input that is gone, and lets it open the sheet instead.
    inputRef: (key) => (input) => {
      if (input) inputs.current.set(key, input)
      else inputs.current.delete(key)
    },
  }
  // Wrapped so that whatever a sheet passes along does not reach close, which takes a follow-up
  // action as its argument. The cover and type choices below use that argument to act as part of
  // closing.
  const frame: SheetFrame = { visible: sheet?.visible ?? false, close: () => close(), onDismiss }
  return (
    <Screen
      title={t(record ? 'record_edit' : 'record_edit_new')}
      placement="center"
      rightComponent={
        <Button
          kind="plain"
          title={t('save')}
          onPress={() => void save()}
          disabled={!dirty}
          busy={saving}
          testID="entry-save"
        />
      }
      ground="soft"
      testID="entry"
    >
      <View style={styles.form} pointerEvents={saving ? 'none' : 'auto'}>
        <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
          <IdentityRow {...part} canChangeType={!record} />
          <FactsCard {...part} regional={regionalDates(entry)} />
          <CreditsCard {...part} />
          <SettingGroup title={label('desc')}>
            <Press style={styles.summary} onPress={() => open('desc')} testID="entry-desc">
              <Text numberOfLines={4} style={!values.desc && styles.empty}>
                {values.desc || fieldText(t, 'entry_add', label('desc'))}
              </Text>
            </Press>
          </SettingGroup>
        </FormScrollView>
      </View>
      {sheet?.name === 'cover' && (
        <CoverSheet
          {...frame}
          label={label('cover')}
          uri={values.cover}
          original={opening.cover}
          hasRecord={record !== null}
          choose={() => close(() => void chooseCover())}
          reset={() => close(() => setCover({ uri: opening.cover }))}
        />
      )}
      {sheet && sheet.name !== 'cover' && (
        <FieldSheet
          {...frame}
          key={sheet.name}
          name={sheet.name}
          fields={fields}
          value={values[sheet.name]}
          original={opening[sheet.name]}
          apply={change}
          chooseType={(type) => close(() => entry.setType(type))}
        />
      )}
    </Screen>
  )
}

/**
 * The summary keeps a minimum height, so the row stays easy to press when it holds just the prompt
 * to add a description.
 */
const useStyles = createStyles(({ colors }) => ({
  form: { flex: 1 },
  summary: { minHeight: 52, justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 12 },
  empty: { color: colors.quietText },
  content: {
    ...column,
    gap: 20,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
}))
