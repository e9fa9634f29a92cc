/*
 * Plays the owner of a RefreshListView: it holds the rows and the refresh state, and answers the
 * list's requests after a short wait. Each request is counted before the wait, so the two numbers
 * above the list also show repeated calls. The buttons set rows, state or failure directly,
 * without going through load, and can put an empty view or a placeholder where the list was.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Button } from '@/components/Button'
import { EmptyView } from '@/components/lists/EmptyView'
import { LazyPlaceholder } from '@/components/lists/LazyPlaceholder'
import { RefreshListView } from '@/components/lists/RefreshListView'
import { RefreshState } from '@/components/lists/refresh'
import { Text } from '@/components/Text'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { sleep } from '@/utils/timing'

const PAGE = 20
const PAGES = 3
const ANSWER_MS = 400

/**
 * Counts from 1, so numbers(3) is [1, 2, 3]; the values serve as row keys too and must stay
 * unique.
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

/** A list whose owner can be put into every state, and which counts what it is asked for. */
export function ListShowcase() {
  const styles = useStyles()
  const [state, setState] = useState<RefreshState>('Idle')
  const [rows, setRows] = useState<number[]>([])
  const [asked, setAsked] = useState({ header: 0, footer: 0 })
  const [failing, setFailing] = useState(false)
  const [piece, setPiece] = useState<'list' | 'empty' | 'lazy'>('list')

  // Works with the rows and the failing flag of the render that made it, so a switch pressed
  // during the wait counts only for later requests.
  const load = async (part: 'header' | 'footer') => {
    setAsked((counts) => ({ ...counts, [part]: counts[part] + 1 }))
    await sleep(ANSWER_MS)
    if (failing) {
      // A failure leaves the rows as they were.
      setState('Failure')
      return
    }
    // A header request starts over with 20 rows, a footer request adds 20. From 20 the footer
    // leads to 40 and then to 60, where 60 < 60 is false and the state becomes NoMoreData.
    const count = part === 'header' ? PAGE : rows.length + PAGE
    setRows(numbers(count))
    setState(count < PAGE * PAGES ? 'CanLoadMore' : 'NoMoreData')
  }

  // The names are both React keys and the ends of the test ids, so they must differ from one
  // another and from the states. The failure button is named after what a press will bring, and
  // its test id changes with it.
  const buttons: [name: string, press: () => void][] = [
    ['none', () => setRows([])],
    ['three', () => setRows(numbers(3))],
    ['10000', () => setRows(numbers(10000))],
    [failing ? 'works' : 'fails', () => setFailing(!failing)],
    ['empty', () => setPiece('empty')],
    ['lazy', () => setPiece('lazy')],
    ...Object.values(RefreshState).map((name): [string, () => void] => [
      name,
      () => setState(name),
    ]),
  ]

  return (
    <View style={styles.page}>
      <ScrollView horizontal style={styles.bar} contentContainerStyle={styles.buttons}>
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
      <Text style={styles.asked} testID="asked">
        {asked.header} + {asked.footer}
      </Text>
      {piece === 'list' && (
        <RefreshListView
          data={rows}
          state={state}
          keyExtractor={String}
          renderItem={({ item }) => (
            <View style={styles.row}>
              <Text>第 {item} 行</Text>
            </View>
          )}
          onHeaderRefresh={() => load('header')}
          onFooterRefresh={() => load('footer')}
          testID="list"
        />
      )}
      {piece === 'empty' && <EmptyView text="还没有关注的人哦～" icon="account-group-outline" />}
      {piece === 'lazy' && <LazyPlaceholder />}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  bar: { flexGrow: 0 },
  buttons: { gap: 8, paddingHorizontal: points(16) },
  asked: { ...fonts.body, color: colors.subText, padding: 8, textAlign: 'center' },
  row: {
    minHeight: points(52),
    justifyContent: 'center',
    marginHorizontal: points(16),
    marginBottom: points(8),
    paddingHorizontal: points(16),
    borderRadius: points(14),
    backgroundColor: colors.card,
  },
}))
