import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState } from 'react'
import { t } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { type DraftFeed, draftFeedAtom } from '@/state/note-draft'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { command } from './editor/useFormats'

const EMPTY = ['', '<p></p>']

/** The open note whose words the draft holds; null when they were left behind. */
let writer: object | null = null

interface Options {
  /** Only a new note has a draft. */
  isNew: boolean
  itemId: string | undefined
  /** The work of a draft that the user takes up again. */
  onItem: (id: string) => void
}

/** Keeps what is written of a new note, and offers it again after it was left or lost. */
export function useNoteDraft({ isNew, itemId, onItem }: Options) {
  const database = useDatabase()
  // Not before the user has decided about the draft that is there.
  const [decided, setDecided] = useState(false)
  const sent = useRef(false)
  const written = useRef('')
  const warned = useRef(false)
  const [{ uid: owner }] = useState(() => store.get(userInfoAtom))

  const save = useCallback(async () => {
    const feed = written.current
    if (!isNew || !decided || sent.current || EMPTY.includes(feed)) return
    writer = written
    try {
      const item = itemId && database.presentId(itemId)
      await store.set(draftFeedAtom, { ...(item && { item }), feed, owner })
    } catch (error) {
      // What is written next may be stored again.
      console.warn('[draft]:', error)
      const reason = knownReason(error)
      if (reason && !warned.current) showMsg(t(reason))
      warned.current = true
    }
  }, [database, isNew, decided, itemId, owner])
  useEffect(() => void save(), [save])
  useEffect(
    () => () => {
      if (writer === written) writer = null
    },
    [],
  )
  // A note that was written over this one has taken the draft's place.
  useFocusEffect(
    useCallback(() => {
      if (!store.get(draftFeedAtom)) void save()
    }, [save]),
  )

  /** Takes what the editor holds after each change. */
  const keep = (html: string) => {
    written.current = html
    void save()
  }

  const clear = () => store.set(draftFeedAtom, '')

  const restore = ({ item, feed }: DraftFeed) => {
    written.current = feed
    if (item) onItem(item)
    command('setContent', feed)
  }

  /** Asks whether to go on with a draft; to be called once the editor can show it. */
  const offer = async () => {
    if (!isNew || decided) return
    await draftFeedAtom.load()
    const draft = store.get(draftFeedAtom)
    // What a note below this one holds is not left.
    if (!draft || writer) {
      setDecided(true)
      return
    }
    Alert.show({
      title: t('feed_input_use_last'),
      onClose: () => setDecided(true),
      onConfirm: () => restore(draft),
      onCancel: () => {
        void clear()
        command('focus')
      },
    })
  }

  /** The note is in the record: what the page still tells is no draft. */
  const finish = () => {
    sent.current = true
    if (writer === written) void clear()
  }

  return { offer, keep, finish }
}
