import { useState } from 'react'
import { View } from 'react-native'
import { IconButton } from '@/components/IconButton'
import { SortableFlatList } from '@/components/lists/SortableFlatList'
import { Text } from '@/components/Text'

export function SortShowcase() {
  const [data, setData] = useState(() => Array.from({ length: 40 }, (_, i) => `Row ${i + 1}`))
  const [taps, setTaps] = useState(0)
  return (
    <View style={{ flex: 1 }}>
      <Text testID="order">{data.slice(0, 8).join(' ')}</Text>
      <Text testID="taps">{taps}</Text>
      <SortableFlatList
        data={data}
        itemHeight={60}
        keyExtractor={(item) => item}
        onSortEnd={setData}
        renderItem={({ item }) => (
          <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', paddingLeft: 16 }}>
            <Text style={{ flex: 1 }}>{item}</Text>
            <IconButton
              name="pencil-outline"
              accessibilityLabel="Edit"
              onPress={() => setTaps(taps + 1)}
              testID={`edit-${item}`}
            />
          </View>
        )}
        testID="sortable-list"
      />
    </View>
  )
}
