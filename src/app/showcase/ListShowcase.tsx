/*
 * Drives a RefreshListView by hand and by simulated loading. The buttons set rows, list state or
 * failure directly, while the list's two callbacks go through load, which counts the request,
 * waits and then answers with rows or a failure. Both ways write the same state, so an answer that
 * arrives late replaces what a button set in the meantime.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Button } from '@/kit/Button'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { RefreshState } from '@/kit/lists/refresh'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { sleep } from '@/utils/timing'

const PAGE = 20
/**
 * With 20 rows a page, loading ends at 20 * 3 = 60 rows.
 */
const PAGES = 3
const ANSWER_MS = 400

/**
 * Counts from 1, so numbers(3) is [1, 2, 3] and numbers(0) is empty. Rows are unique within a
 * list, which lets the number itself serve as the key.
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

/** A list whose owner can be put into every state, and which counts what it is asked for. */
export function ListShowcase() {
  const styles = useStyles()
  const [state, setState] = useState<RefreshState>('Idle')
  const [rows, setRows] = useState<number[]>([])
  const [asked, setAsked] = useState({ header: 0, footer: 0 })
  const [failing, setFailing] = useState(false)

  const load = async (part: 'header' | 'footer') => {
    // Counted before the wait and from the latest counts, so requests that overlap or fail are
    // each included.
    setAsked((counts) => ({ ...counts, [part]: counts[part] + 1 }))
    await sleep(ANSWER_MS)
    // Both failing and rows are those of the render that made this call. Pressing "works" during
    // the wait does not rescue a request already under way. A failure leaves the rows as they
    // were.
    if (failing) {
      setState('Failure')
      return
    }
    // A header request starts again at 20 rows; a footer request adds 20. From 20 the footer leads
    // to 40, where more can be loaded, and then to 60, where 60 < 60 is false and the state
    // becomes NoMoreData. After "three" it gives 23, after "10000" it gives 10020.
    const count = part === 'header' ? PAGE : rows.length + PAGE
    setRows(numbers(count))
    setState(count < PAGE * PAGES ? 'CanLoadMore' : 'NoMoreData')
  }

  // The name serves as key, title and testID, so it must be unique, also among the values of
  // RefreshState. The failure button is named for what a press will bring about, so its testID
  // changes with each press.
  const buttons: [name: string, press: () => void][] = [
    ['none', () => setRows([])],
    ['three', () => setRows(numbers(3))],
    ['10000', () => setRows(numbers(10000))],
    [failing ? 'works' : 'fails', () => setFailing(!failing)],
    ...Object.values(RefreshState).map((name): [string, () => void] => [
      name,
      () => setState(name),
    ]),
  ]

  return (
    <View style={styles.page}>
      <View style={styles.controls}>
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.buttons}
        >
          {buttons.map(([name, press]) => (
            <Button
              key={name}
              kind="secondary"
              title={name}
              onPress={press}
              testID={`list-${name}`}
            />
          ))}
        </ScrollView>
        <Text style={styles.state}>
          {state}, onHeaderRefresh + onFooterRefresh:{' '}
          <Text style={styles.state} testID="asked">
            {asked.header} + {asked.footer}
          </Text>
        </Text>
      </View>
      <RefreshListView
        data={rows}
        state={state}
        keyExtractor={String}
        renderItem={({ item }) => (
          <View style={styles.row}>
            <Text>Row {item}</Text>
          </View>
        )}
        onHeaderRefresh={() => load('header')}
        onFooterRefresh={() => load('footer')}
        contentContainerStyle={styles.list}
        testID="list"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  controls: { gap: 8, paddingVertical: 12, backgroundColor: colors.entryPanel },
  buttons: { gap: 8, paddingHorizontal: 16 },
  state: { ...fonts.body, color: colors.quietText, textAlign: 'center' },
  list: { paddingTop: 16 },
  row: {
    minHeight: 52,
    justifyContent: 'center',
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 16,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
}))
