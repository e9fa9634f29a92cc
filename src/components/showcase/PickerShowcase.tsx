import { useRef, useState } from 'react'
import { ScrollView } from 'react-native'
import { Button } from '@/components/Button'
import { AreaPicker, type AreaPickerHandle } from '@/components/pickers/AreaPicker'
import { ColorPickerDialog } from '@/components/pickers/ColorPickerDialog'
import { DatePicker, type DatePickerHandle } from '@/components/pickers/DatePicker'
import { WheelPicker } from '@/components/pickers/WheelPicker'
import { Text } from '@/components/Text'

const COUNTS = Array.from({ length: 50 }, (_, i) => ({ value: i + 1, label: `${i + 1} 集` }))

export function PickerShowcase() {
  const date = useRef<DatePickerHandle>(null)
  const dateTime = useRef<DatePickerHandle>(null)
  const area = useRef<AreaPickerHandle>(null)
  const [said, say] = useState('')
  const [mixing, setMixing] = useState(false)
  const [count, setCount] = useState(3)
  const tell = (...values: unknown[]) => say(JSON.stringify(values))
  return (
    <ScrollView contentContainerStyle={{ padding: 16, gap: 12 }}>
      <Text testID="picked">{said}</Text>
      <Button
        title="Date"
        onPress={() => date.current?.show('2024-01-31T08:15:00', 'stime')}
        testID="open-date"
      />
      <Button
        title="Date and time"
        onPress={() => dateTime.current?.show(null)}
        testID="open-date-time"
      />
      <Button title="Area" onPress={() => area.current?.show()} testID="open-area" />
      <Button title="Colour" onPress={() => setMixing(true)} testID="open-color" />
      <WheelPicker
        options={COUNTS}
        value={count}
        onChange={setCount}
        accessibilityLabel="Count"
        testID="wheel-count"
      />
      <Text testID="count">{count}</Text>
      <DatePicker ref={date} showForgotDate onPickerConfirm={tell} />
      <DatePicker ref={dateTime} showTime onPickerConfirm={tell} />
      <ColorPickerDialog
        visible={mixing}
        onCancel={() => setMixing(false)}
        onConfirm={(hex) => {
          tell(hex)
          setMixing(false)
        }}
      />
      <AreaPicker ref={area} onPickerConfirm={tell} onPickerCancel={() => tell('cancelled')} />
    </ScrollView>
  )
}
