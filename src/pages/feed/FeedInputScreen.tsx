import { type NavigationProp, useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { addUserItemFeed, updateUserItemFeed } from '@/db/notes'
import { useText } from '@/i18n/i18n'
import { getFeedType } from '@/i18n/phrases'
import { tellFailure } from '@/i18n/tell-failure'
import { Button } from '@/kit/Button'
import { KeyboardTrackingView } from '@/kit/overlays/KeyboardTrackingView'
import { Screen } from '@/kit/Screen'
import { useAlone } from '@/kit/useAlone'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import { useLastFeedType } from '@/state/note-draft'
import { userSettingAtom } from '@/state/user-setting'
import type { FeedType, LabelRef } from '@/types/record'
import type { RootParams } from '@/types/routes'
import { ActionSheet } from '@/utils/overlays'
import { escapeHtml } from '@/utils/text'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { type EditorContent, type EditorHandle, EditorProxy } from './editor/bridge'
import { Editor } from './editor/Editor'
import { Toolbar } from './editor/Toolbar'
import { command } from './editor/useFormats'
import { FeedInputItemHeader } from './FeedInputItemHeader'
import { NoteOptions } from './NoteOptions'
import { findOwnWork, useNote } from './useNote'
import { useNoteDraft } from './useNoteDraft'
import { useWriting } from './useWriting'

type Params = NonNullable<RootParams['FeedInput']>

/** The page gives up its last words, and the keyboard begins to close, before the screen does. */
const LEAVE_MS = 100

/** The page parts paragraphs by two line breaks, stored text by one. */
const joinParagraphs = (text: string): string => text.replaceAll('\n\n', '\n')

/** Writes a new note about a work, or changes one. */
export function FeedInputScreen() {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation<NavigationProp<RootParams, 'FeedInput'>>()
  const params = useParams('FeedInput') ?? {}
  // What the screen was opened for; later parameters are what other screens hand back.
  const [{ mode, itemId, value = '' }] = useState<Params>(params)
  const [feedId, setFeedId] = useState(params.feedId)
  /** Another device may delete the note while it is changed here: then it is sent as a new one. */
  const [isGone, setGone] = useState(false)
  const editing = feedId !== undefined && !isGone
  const { privacy = false } = useAtomValue(userSettingAtom)
  const [lastType, setLastType] = useLastFeedType()
  const { note, html, item, setItem } = useNote({ feedId, itemId })
  const [ownLabels, setLabels] = useState<readonly LabelRef[]>()
  const [ownType, setType] = useState<FeedType>()
  const labels = ownLabels ?? note?.labelInfo ?? []
  const type = privacy ? 1 : (ownType ?? note?.feedType ?? lastType)
  const { writing, setKeyboard, moveFocus } = useWriting()
  const { alone } = useAlone()

  const draft = useNoteDraft({
    isNew: !editing,
    itemId: item?.id,
    onItem: async (id) => {
      const work = await findOwnWork(database, id)
      if (work) setItem(work)
    },
  })

  const { callbackData, scanData, value: shared } = params
  useHandedBack('callbackData', callbackData, (picked) => {
    if (!Array.isArray(picked)) setLabels(picked.labels)
    else if (picked[0] && !editing) setItem(picked[0])
  })
  useHandedBack('scanData', scanData, ({ txt }) => {
    if (txt) command('insert', `<blockquote>${escapeHtml(txt)}</blockquote>`)
  })
  // Text that another app shares while a note is being written joins it.
  useEffect(() => {
    if (shared && shared !== value) command('insert', escapeHtml(shared))
  }, [shared, value])

  const chooseLabels = () =>
    navigation.navigate('Label', { callback: { route: 'FeedInput', mode, labels: [...labels] } })
  const chooseType = () =>
    ActionSheet.show({
      options: Object.values(getFeedType(t)),
      selectedIndex: type,
      onPress: (index) => {
        const chosen = index === 1 ? 1 : 0
        setType(chosen)
        void setLastType(chosen)
      },
    })

  const leave = () => {
    command('blur')
    setTimeout(() => navigation.isFocused() && navigation.goBack(), LEAVE_MS)
  }

  /** Whether the screen has been left, with the note written. */
  const write = async (
    page: EditorHandle,
    { content, plainContent }: EditorContent,
  ): Promise<boolean> => {
    const text = { content: joinParagraphs(plainContent), contentJSON: content }
    const refs = labels.map(({ id, label, content: name }) => ({ id, label, content: name }))
    const stored = await database.get('feeds').findAll(note ? [note.id] : [])
    const isNew = stored.size === 0
    setGone(isNew)
    let written: string | null
    if (note && !isNew) {
      const isRewritten = content !== (await page.readContent(html)).content
      const changes = {
        id: note.id,
        item: note.item,
        ...(isRewritten && text),
        feedType: privacy || type !== note.feedType ? type : undefined,
        labelInfo: ownLabels && refs,
      }
      written = await updateUserItemFeed(database, changes, note.labelInfo, note)
    } else if (item && (await findOwnWork(database, item.id))) {
      const feedTime = Number(note?.feedTime) || Date.now()
      const payload = { item: item.id, feedTime, feedType: type, labelInfo: refs }
      written = await addUserItemFeed(database, { ...payload, ...text })
    } else {
      command('blur')
      // Another device may have deleted it meanwhile; the text can go to another one.
      showMsg(t(item ? 'work_missing' : 'feed_input_item_check'))
      return false
    }
    if (written === null) throw new Error('the note was not written')
    draft.finish()
    showMsg(t('feed_input_pub_success'))
    command('blur')
    const leaves = navigation.isFocused()
    if (leaves) navigation.goBack()
    // Whoever comes back to it goes on with the note that is there now.
    else if (isNew) {
      setFeedId(written)
      setGone(false)
    }
    return leaves
  }
  const send = async () => {
    try {
      const page = EditorProxy.current
      if (!page) throw new Error('there is no editor')
      const content = await page.getContent()
      if (content.plainContent.trim()) return await whileLoading(() => write(page, content))
      showMsg(t('feed_input_placeholder'))
    } catch (error) {
      command('blur')
      tellFailure('note', error, 'feed_input_pub_failed')
    }
    return false
  }

  return (
    <Screen
      title={t('statistic_feed')}
      centerFill
      onBack={leave}
      centerComponent={
        <FeedInputItemHeader
          item={item}
          editing={editing}
          onPress={() => navigation.navigate('SearchLocal', { originRoute: 'FeedInput' })}
        />
      }
      rightComponent={
        <Button
          kind="plain"
          title={t(editing ? 'feed_input_pub_update' : 'feed_input_pub')}
          onPress={() => void alone(send)}
          testID="note-send"
        />
      }
      testID="note-input"
    >
      <Editor value={note ? html : escapeHtml(value)} onLoad={draft.offer} onWrite={draft.keep} />
      <KeyboardTrackingView onKeyBoardChange={({ show }) => setKeyboard(show)}>
        {writing && <Toolbar onFocusChange={(has) => moveFocus('toolbar', has)} />}
      </KeyboardTrackingView>
      {!writing && (
        <NoteOptions
          labels={labels}
          onLabels={chooseLabels}
          type={privacy ? undefined : Object.values(getFeedType(t))[type]}
          onType={chooseType}
        />
      )}
    </Screen>
  )
}
