/*
 * Opens the date, area and colour pickers from buttons and shows a wheel and a colour panel
 * directly on the page. Date and area pickers are opened through refs, with show called on the
 * handle, whereas the colour dialog follows a visible flag held here. Their answers all end as one
 * string at the top. The wheel and the panel keep their values in states of their own and do not
 * touch that string.
 */
import { useRef, useState } from 'react'
import { ScrollView } from 'react-native'
import { Button } from '@/components/Button'
import { AreaPicker, type AreaPickerHandle } from '@/components/pickers/AreaPicker'
import { ColorPickerDialog } from '@/components/pickers/ColorPickerDialog'
import { ColorPickerPanel } from '@/components/pickers/ColorPickerPanel'
import { DatePicker, type DatePickerHandle } from '@/components/pickers/DatePicker'
import { WheelPicker } from '@/components/pickers/WheelPicker'
import { Text } from '@/components/Text'
import { DateFormatter } from '@/utils/dates'

/**
 * Values run from 1 to 50, one more than the index, so the starting count of 3 is the third entry.
 */
const COUNTS = Array.from({ length: 50 }, (_, index) => ({
  value: index + 1,
  label: `${index + 1} 集`,
}))

/** Every picker; what was picked stands at the top. */
export function PickerShowcase() {
  const date = useRef<DatePickerHandle>(null)
  const dateTime = useRef<DatePickerHandle>(null)
  const area = useRef<AreaPickerHandle>(null)
  const [picked, setPicked] = useState('')
  const [mixing, setMixing] = useState(false)
  const [count, setCount] = useState(3)
  const [color, setColor] = useState('#3F618F')

  // Takes the answers of both date pickers. A date with the key "stime" reads "stime 2024-01-31
  // 08:15"; -1 is not a date and is printed as it is, "stime -1". Without a key, trim removes the
  // space left at the front.
  const takeDate = (value: Date | -1, key = '') =>
    setPicked(`${key} ${value === -1 ? value : DateFormatter(value, 'YYYY-MM-DD HH:mm')}`.trim())

  return (
    <ScrollView contentContainerStyle={{ padding: 16, gap: 12 }}>
      <Text testID="picked">{picked}</Text>
      <Button
        title="DatePicker"
        onPress={() => date.current?.show('2024-01-31T08:15:00', 'stime')}
        testID="open-date"
      />
      <Button
        title="DatePicker showTime"
        onPress={() => dateTime.current?.show('2024-05-01T18:30:00')}
        testID="open-time"
      />
      <Button title="AreaPicker" onPress={() => area.current?.show()} testID="open-area" />
      <Button title="ColorPickerDialog" onPress={() => setMixing(true)} testID="open-color" />
      <WheelPicker
        options={COUNTS}
        value={count}
        onChange={setCount}
        accessibilityLabel="WheelPicker"
        testID="wheel"
      />
      <ColorPickerPanel
        color={color}
        onChange={setColor}
        getPreviewColors={(hex) => ['#FFFFFF', hex]}
      />

      <DatePicker ref={date} showForgotDate onPickerConfirm={takeDate} />
      <DatePicker ref={dateTime} showTime onPickerConfirm={takeDate} />
      <AreaPicker
        ref={area}
        onPickerConfirm={(names) => setPicked(names.join(' '))}
        onPickerCancel={() => setPicked('cancelled')}
      />
      <ColorPickerDialog
        visible={mixing}
        onCancel={() => setMixing(false)}
        onConfirm={(hex) => {
          setPicked(hex)
          // Closing is up to this component, since the dialog follows the mixing flag; cancelling
          // clears it too but leaves the picked text alone.
          setMixing(false)
        }}
      />
    </ScrollView>
  )
}
