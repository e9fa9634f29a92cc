import { useNavigation } from '@react-navigation/native'
import { atom, useAtom } from 'jotai'
import { useEffect } from 'react'
import { FlatList } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ofKind } from '@/db/of-kind'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { EmptyView } from '@/kit/lists/EmptyView'
import { Screen } from '@/kit/Screen'
import { SearchBar } from '@/kit/SearchBar'
import { useParams } from '@/kit/useParams'
import { createStyles } from '@/theme/styles'
import { inOrder } from '@/utils/label-kinds'
import { handBack } from '@/utils/navigation'
import { useRows } from '@/views/useRows'
import { onLabelMade } from '../label-changes'
import { useSearchText } from '../useSearchText'
import { ChannelPickRow } from './ChannelPickRow'
import { ChannelStrip } from './ChannelStrip'

/** The ids chosen, in that order; a visit that ends without an answer leaves them for the next. */
const choiceAtom = atom<readonly string[]>([])

/** Lets the user choose among the channels that they made. */
export function SearchChannelScreen() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const { channels: held } = useParams('ChannelSearch')
  const [ids, setIds] = useAtom(choiceAtom)
  const [search, searchSoon] = useSearchText()
  const rows = useRows(
    'user_labels',
    (query) => ofKind(query, 'channel').orderBy('created_at', 'desc'),
    '',
    ['content', 'options'],
  )

  // What the record has already is the choice to begin with.
  useEffect(() => {
    const values = new Set(held.map(({ value }) => value))
    const own = inOrder(rows ?? [], 'priority').filter(({ id }) => values.has(id))
    if (own.length > 0) setIds(own.map(({ id }) => id))
  }, [rows, held, setIds])

  // The first one is made from here.
  useEffect(() => onLabelMade((id) => setIds((now) => [...now, id])), [setIds])

  const channels = inOrder(
    (rows ?? []).map((row) => row.toPureData()),
    'priority',
  )
  const byId = new Map(channels.map((channel) => [channel.id, channel]))
  const chosen = ids.flatMap((id) => byId.get(id) ?? [])
  const wanted = search.trim()

  const toggle = (id: string) =>
    setIds(ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id])
  const cancel = () => {
    if (!navigation.isFocused()) return
    setIds([])
    navigation.goBack()
  }
  const confirm = () => {
    // A second tap would find the choice emptied.
    if (!navigation.isFocused()) return
    setIds([])
    handBack('ItemDetail', {
      channels: chosen.map(({ id, content }) => ({ label: content, value: id })),
    })
  }

  return (
    <Screen
      title={t('channel')}
      centerFill
      leftComponent={
        <Button kind="plain" title={t('cancel')} onPress={cancel} testID="channel-cancel" />
      }
      centerComponent={<SearchBar onChangeText={searchSoon} testID="channel-search" />}
      rightComponent={
        <Button
          kind="plain"
          title={t('confirm')}
          onPress={confirm}
          disabled={!rows}
          testID="channel-confirm"
        />
      }
      testID="channel-picker"
    >
      <ChannelStrip channels={chosen} onRemove={toggle} onClear={() => setIds([])} />
      <FlatList
        data={channels.filter(({ content }) => content.includes(wanted))}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <ChannelPickRow
            channel={item}
            chosen={ids.includes(item.id)}
            onPress={() => toggle(item.id)}
          />
        )}
        ListEmptyComponent={
          rows ? (
            <EmptyView>
              {channels.length === 0 && (
                <Button
                  icon="plus"
                  title={t('new_add')}
                  onPress={() => navigation.navigate('ChannelList')}
                  testID="channel-new"
                />
              )}
            </EmptyView>
          ) : null
        }
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.list, { paddingBottom: bottom + 16 }]}
      />
    </Screen>
  )
}

const useStyles = createStyles(() => ({
  list: { flexGrow: 1 },
}))
