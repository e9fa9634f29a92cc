/*
 * Searches the user's own records for matches to one work and links the one that is tapped. The
 * outer component binds the database, the user and the list into find and linkTo, so the inner one
 * deals only with words and ids. Each change of the text starts a search in an effect, and the
 * effect's cleanup discards answers that come too late. A tap runs link through useAlone, and the
 * buttons are disabled while it is busy.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Image } from '@/kit/Image'
import { Loading } from '@/kit/Loading'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { Press } from '@/kit/Press'
import { SearchBar } from '@/kit/SearchBar'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { UserItemWithInfo } from '@/types/record'
import type { SharedListItem } from '@/types/shared-list'
import { getItemThumbImage } from '@/utils/images'
import { formatAuthor } from '@/utils/text'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { findCandidates } from './candidates'
import { linkRecord } from './link-record'

interface Props {
  listId: string
  /** The work to be linked; null while the dialog is closed. */
  item: SharedListItem | null
  onClose: () => void
  /**
   * The second id is the one linkRecord returned, which link passes on in place of the id of the
   * tapped record.
   */
  onMapped: (listItemId: string, userItemId: string) => void
  /** The work is to be added to the record first. */
  onAddDirect: (item: SharedListItem) => void
}

/** Links a work of the list to one of the user's own records. */
export function SharedListMapModal({ listId, item, onClose, ...props }: Props) {
  const t = useText()
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  // The content is mounted only while there is an item, so closing drops the typed text and the
  // results, and the next opening starts afresh.
  return (
    <Dialog
      visible={item !== null}
      bottom
      width="95%"
      useKeyboardAvoiding
      onDismiss={onClose}
      accessibilityLabel={item?.title || t('shared_list_map_recommend')}
      testID="link-dialog"
    >
      {item && (
        <Content
          {...props}
          item={item}
          find={(text) => findCandidates(database, item, text)}
          linkTo={(id) => linkRecord(database, uid, { listId, listItemId: item.id }, id)}
        />
      )}
    </Dialog>
  )
}

/**
 * The item is declared again without null, because the content is rendered only when there is one.
 */
interface ContentProps extends Omit<Props, 'listId' | 'item' | 'onClose'> {
  item: SharedListItem
  find: (text: string) => Promise<UserItemWithInfo[]>
  /**
   * Gives the id of the linked record, or undefined if no link was made.
   */
  linkTo: (userItemId: string) => Promise<string | undefined>
}

function Content({ item, onMapped, onAddDirect, find, linkTo }: ContentProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  const [text, setText] = useState('')
  // Keeps the words next to their rows, so the loading layer can tell whether the rows belong to
  // the present text. It is undefined until the first answer, which shows the layer at once, even
  // for the empty text. Old rows stay in place beneath it until new ones arrive.
  const [found, setFound] = useState<{ text: string; rows: UserItemWithInfo[] }>()
  const { busy, alone } = useAlone()

  // The find prop is a new function on each render of the parent. As an effect event it can be
  // called in its latest form without being a dependency, so only a new text starts a search. A
  // failed search counts as one without results, so the loading layer goes away and the empty
  // message appears.
  const search = useEffectEvent((words: string) =>
    find(words).catch((error: unknown) => {
      console.warn('[records to link]:', error)
      return []
    }),
  )
  useEffect(() => {
    // Belongs to this run of the effect alone. If "ab" is typed while the search for "a" is under
    // way, the cleanup turns off the flag of "a", and its late answer can't replace the rows for
    // "ab".
    let wanted = true
    void search(text).then((rows) => {
      if (wanted) setFound({ text, rows })
    })
    // Runs on unmounting too, so an answer that comes after closing is ignored.
    return () => {
      wanted = false
    }
  }, [text])

  // Tells the user the outcome first, then closes the dialog, and only then reports the link to
  // the parent. The result says whether a link was made.
  const link = async ({ id }: UserItemWithInfo) => {
    const linked = await linkTo(id)
    showMsg(t(linked ? 'shared_list_map_success' : 'shared_list_map_fail'))
    // Without a link the dialog stays open with its results, so another record can be chosen.
    if (!linked) return false
    close()
    onMapped(item.id, linked)
    return true
  }

  return (
    <View style={styles.content}>
      <Button
        title={t('shared_list_map_add_by_snapshot')}
        icon="plus"
        onPress={() => {
          // The item comes from this render, so it is still the right work after closing, even if
          // the parent has set its own item to null by then.
          close()
          onAddDirect(item)
        }}
        disabled={busy}
        testID="link-add"
      />
      <View style={styles.divider}>
        <View style={styles.rule} />
        <Text style={styles.quiet}>{t('shared_list_map_recommend')}</Text>
        <View style={styles.rule} />
      </View>
      <SearchBar
        placeholder={t('shared_list_map_search')}
        onChangeText={setText}
        testID="link-search"
      />
      <View style={styles.results}>
        <ScrollView keyboardShouldPersistTaps="handled" showsVerticalScrollIndicator={false}>
          {found?.rows.map((record) => (
            <Press
              key={record.id}
              style={styles.row}
              onPress={() => void alone(() => link(record))}
              disabled={busy}
              testID="link-candidate"
            >
              <Image source={{ uri: getItemThumbImage(record) }} style={styles.cover} />
              <View style={styles.texts}>
                <Text numberOfLines={1}>{record.info.title || record.title}</Text>
                <Text style={styles.quiet} numberOfLines={1}>
                  {formatAuthor(record.info.author ?? record.author, 10)}
                </Text>
              </View>
            </Press>
          ))}
          {found?.rows.length === 0 && (
            <Text style={styles.nothing} testID="link-nothing">
              {t('shared_list_map_empty')}
            </Text>
          )}
        </ScrollView>
        {(busy || found?.text !== text) && (
          <View style={StyleSheet.absoluteFill}>
            <Loading />
          </View>
        )}
      </View>
    </View>
  )
}

/**
 * Shared by three styles so that they agree: the results are 5 * 64 = 320 high, which holds
 * exactly five rows, and the empty message has 2 * 64 = 128 above and below it, leaving 64 for its
 * text.
 */
const ROW = 64

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { flexShrink: 1, gap: 14, paddingHorizontal: 16 },
  divider: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rule: {
    flex: 1,
    minWidth: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.inactiveColor,
  },
  quiet: { ...fonts.subtitle, flexShrink: 1, color: colors.quietText },
  // As high for one record as for five: the sheet must not move while somebody types.
  results: { height: 5 * ROW, flexShrink: 1 },
  row: { height: ROW, flexDirection: 'row', alignItems: 'center', gap: 12 },
  cover: { width: 36, height: 51, borderRadius: 4 },
  texts: { flex: 1, gap: 4 },
  nothing: {
    ...fonts.subtitle,
    paddingVertical: 2 * ROW,
    textAlign: 'center',
    color: colors.quietText,
  },
}))
