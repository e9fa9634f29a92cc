import { useState } from 'react'
import { View } from 'react-native'
import { Button } from '@/components/Button'
import { RefreshListView } from '@/components/lists/RefreshListView'
import { RefreshState } from '@/components/lists/refresh'
import { Text } from '@/components/Text'
import { sleep } from '@/utils/timing'

const rows = (from: number, count: number) => Array.from({ length: count }, (_, i) => from + i)

export function ListShowcase() {
  const [state, setState] = useState<RefreshState>('Idle')
  const [data, setData] = useState<number[]>([])
  const load = async (from: number) => {
    await sleep(1000)
    setData((known) => [...known.slice(0, from), ...rows(from, 20)])
    setState(from < 60 ? 'CanLoadMore' : 'NoMoreData')
  }
  return (
    <View style={{ flex: 1 }}>
      <View style={{ flexDirection: 'row', gap: 8, flexWrap: 'wrap' }}>
        <Button
          kind="secondary"
          title="10000"
          onPress={() => setData(rows(0, 10000))}
          testID="list-10000"
        />
        <Button kind="secondary" title="0" onPress={() => setData([])} testID="list-clear" />
        {Object.values(RefreshState).map((value) => (
          <Button
            key={value}
            kind="secondary"
            title={value}
            onPress={() => setState(value)}
            testID={`state-${value}`}
          />
        ))}
      </View>
      <RefreshListView
        data={data}
        state={state}
        keyExtractor={String}
        renderItem={({ item }) => (
          <View style={{ padding: 14 }}>
            <Text>Row {item}</Text>
          </View>
        )}
        onHeaderRefresh={() => load(0)}
        onFooterRefresh={() => load(data.length)}
        testID="refresh-list"
      />
    </View>
  )
}
