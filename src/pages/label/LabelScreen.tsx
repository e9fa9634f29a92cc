/*
 * Lets the user pick labels or lists and hands the choice back to the screen that asked for it.
 * The choice is kept as ids only; names and order come from the database rows, so a rename or a
 * deletion shows at once. Search narrows what is offered but leaves the choice alone. Rows made
 * while this screen is mounted join the choice through a listener, and confirming sends the result
 * in the form that the waiting route expects.
 */
import { useNavigation } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ofKind } from '@/db/of-kind'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { column } from '@/kit/frames'
import { EmptyView } from '@/kit/lists/EmptyView'
import { Screen } from '@/kit/Screen'
import { SearchBar } from '@/kit/SearchBar'
import { Text } from '@/kit/Text'
import { useParams } from '@/kit/useParams'
import { createStyles } from '@/theme/styles'
import { groupLabels, inOrder, isLabel, isLabelGroup, refOf } from '@/utils/label-kinds'
import { handBack } from '@/utils/navigation'
import { useDatabase } from '@/views/database-context'
import { useRows } from '@/views/useRows'
import { askForName } from './ask-for-name'
import { LabelChips } from './LabelChips'
import { LabelSections } from './LabelSections'
import { addLabel, addList, onLabelMade } from './label-changes'
import { useSearchText } from './useSearchText'

/** Lets the user choose labels, or lists, for the screen that opened it. */
export function LabelScreen() {
  const { callback } = useParams('Label')
  // The mere presence of `ranks` decides, so an empty array of lists still opens the picker for
  // lists.
  const picksLists = callback.ranks !== undefined
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const database = useDatabase()
  const [search, searchSoon] = useSearchText()
  // Read from the callback on the first drawing only; from then on the choice lives here.
  const [ids, setIds] = useState(() =>
    (callback.ranks ?? callback.labels ?? []).map(({ id }) => id),
  )
  // Groups are fetched along with the labels, because the sections below need their names. The
  // result is undefined until the rows have been read.
  const rows = useRows(
    'user_labels',
    (query) =>
      (picksLists ? ofKind(query, 'list') : ofKind(query, 'label', 'group'))
        .where('content', '!=', '')
        .orderBy('created_at', 'desc'),
    picksLists ? 'lists' : 'labels',
    ['content', 'options'],
  )

  const all = (rows ?? []).map((row) => row.toPureData())
  // Groups are dropped here, since they only head the sections and cannot be chosen themselves.
  const available = picksLists
    ? inOrder(all, 'priority')
    : inOrder(all.filter(isLabel), 'labelPriority')
  // Looking up each id here keeps the choice in the order it was made: for ids c, x, a with x
  // deleted, the chosen ones are c and a.
  const byId = new Map(available.map((row) => [row.id, row]))
  // What has been deleted since is no longer chosen.
  const chosen = ids.flatMap((id) => byId.get(id) ?? []).map(refOf)
  const wanted = search.trim()
  // Compares the text as it is typed, so upper and lower case differ. A search of nothing but
  // spaces is trimmed and then finds everything.
  const shown = available.filter(({ content }) => content.includes(wanted))

  // A sync may have joined one that was made here with one of the same name.
  useEffect(() => {
    // Before the rows are there, the ids stay as they came. Afterwards each change of the rows
    // maps them again, so that a joined label stays chosen under its present id.
    if (rows) setIds((now) => now.map((id) => database.presentId(id)))
  }, [rows, database])

  // Also on the pages that this one leads to: whoever makes one here wants it.
  useEffect(() => onLabelMade((id) => setIds((now) => [...now, id])), [])

  // Serves both sets of chips: a press above takes a label out, and a press below adds it at the
  // end or takes it out.
  const toggle = (id: string) =>
    setIds((now) => (now.includes(id) ? now.filter((other) => other !== id) : [...now, id]))
  const confirm = () => {
    // A second press while the screen is already leaving must not hand the choice back again.
    if (!navigation.isFocused()) return
    // Each route reads its own form. `FeedInput` gets its route and mode back with the choice,
    // `ItemDetail` gets lists or labels by name, and the remaining case files the choice under its
    // tab, or hands back an empty object when no tab was given.
    const { route, mode, selectLabelTab } = callback
    if (route === 'FeedInput') {
      handBack('FeedInput', { callbackData: { route, mode, labels: chosen } })
    } else if (route === 'ItemDetail') {
      handBack('ItemDetail', picksLists ? { lists: chosen } : { labels: chosen })
    } else {
      handBack('RecordViewSetting', selectLabelTab ? { labels: { [selectLabelTab]: chosen } } : {})
    }
  }
  // Does not touch the ids itself; the listener above puts the new one into the choice.
  const add = () =>
    picksLists
      ? askForName('rank_input_title', (name) => addList(database, available, name))
      : askForName('label_input_title', (name) => addLabel(database, available, name, ''))
  // Lists open their editor directly, while labels go by way of the overview at its label tab.
  const manage = () =>
    picksLists
      ? navigation.navigate('LabelEdit', { type: 'ranking' })
      : navigation.navigate('RankingLabel', { tab: 'label' })

  // Confirming waits for the rows: until they are read, `chosen` is empty whatever the ids say,
  // and the caller would get an empty choice. The two empty notices exclude each other, one being
  // for a search without a hit and the other for a user who has nothing to choose from yet.
  return (
    <Screen
      title={t('label')}
      centerFill
      centerComponent={<SearchBar onChangeText={searchSoon} testID="label-search" />}
      rightComponent={
        <Button
          kind="plain"
          title={t('confirm')}
          onPress={confirm}
          disabled={!rows}
          testID="label-confirm"
        />
      }
      testID="label-picker"
    >
      <View style={[styles.content, { paddingBottom: bottom + 16 }]}>
        <ScrollView style={styles.chosen} contentContainerStyle={styles.inner}>
          {chosen.length > 0 ? (
            <LabelChips labels={chosen} removable onPress={toggle} testID="chosen-label" />
          ) : (
            <Text style={styles.hint}>
              {t(picksLists ? 'label_rank_select_msg' : 'label_select_msg')}
            </Text>
          )}
        </ScrollView>
        <View style={styles.titleRow}>
          <Text style={styles.title} accessibilityRole="header">
            {t(picksLists ? 'rank' : 'label_selected_my')}
          </Text>
          <Button kind="plain" title={t('manage')} onPress={manage} testID="label-manage" />
        </View>
        <ScrollView
          style={styles.available}
          contentContainerStyle={styles.inner}
          keyboardShouldPersistTaps="handled"
        >
          {rows && shown.length === 0 && wanted !== '' && (
            <Text style={styles.hint}>{t('empty')}</Text>
          )}
          {rows && available.length === 0 && wanted === '' && (
            <EmptyView text={t(picksLists ? 'rank_empty' : 'label_empty')}>
              <Button
                icon="plus"
                title={t(picksLists ? 'label_rank_new' : 'label_new')}
                onPress={add}
                testID="label-new"
              />
            </EmptyView>
          )}
          <LabelSections
            sections={groupLabels(shown, all.filter(isLabelGroup))}
            searching={wanted !== ''}
            chosen={new Set(ids)}
            onPress={toggle}
          />
        </ScrollView>
      </View>
    </Screen>
  )
}

const useStyles = createStyles(({ colors, fonts }) => {
  // Shared by the two dashed frames. The upper one grows with its chips only up to 38% of the
  // height and then scrolls, so the lower one keeps its room.
  const box = {
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.inactiveColor,
    borderRadius: 14,
  } as const
  return {
    content: {
      flex: 1,
      ...column,
      paddingHorizontal: 16,
      paddingTop: 8,
    },
    chosen: { ...box, flexGrow: 0, flexShrink: 0, maxHeight: '38%' },
    available: { ...box, flex: 1 },
    inner: { padding: 12, gap: 8 },
    hint: { ...fonts.subtitle, color: colors.quietText, paddingVertical: 8 },
    titleRow: {
      minHeight: 52,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
    },
    title: { ...fonts.h4, fontWeight: '600' },
  }
})
