/*
 * Mounts every picker of the chapter and gathers their answers in one line of text. The date and
 * area pickers are opened by calls through refs, while the colour dialog follows the `mixing`
 * flag. Confirming any of these, or cancelling the area picker, writes to `picked`, which the
 * first row prints, so a later answer replaces the earlier one. The wheel and the colour panel are
 * controlled by `count` and `color` and leave `picked` alone.
 */
import { useRef, useState } from 'react'
import { AreaPicker, type AreaPickerHandle } from '@/kit/pickers/AreaPicker'
import { ColorPickerDialog } from '@/kit/pickers/ColorPickerDialog'
import { ColorPickerPanel } from '@/kit/pickers/ColorPickerPanel'
import { DatePicker, type DatePickerHandle } from '@/kit/pickers/DatePicker'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { DateFormatter } from '@/utils/dates'
import { Chapter, Specimen } from './Specimen'

/**
 * Runs from 1 to 50, since the index starts at 0. It is built once outside the component, so the
 * wheel gets the same array at each render.
 */
const COUNTS = Array.from({ length: 50 }, (_, index) => ({
  value: index + 1,
  label: `${index + 1}`,
}))

/** Every picker; what was picked stands at the top. */
export function PickerShowcase() {
  // A ref is null until its picker has mounted, hence the `?.` in the row handlers. The two date
  // pickers need a ref each because they differ in their props.
  const date = useRef<DatePickerHandle>(null)
  const dateTime = useRef<DatePickerHandle>(null)
  const area = useRef<AreaPickerHandle>(null)
  const [picked, setPicked] = useState('')
  const [mixing, setMixing] = useState(false)
  const [count, setCount] = useState(3)
  // Changed by the panel alone; a colour confirmed in the dialog goes to `picked` instead.
  const [color, setColor] = useState('#3F618F')

  // Both date pickers answer here. A value of -1 is printed as it is and kept away from
  // DateFormatter, which gets real dates only. The key 'stime' with 31 January 2024, 08:15 gives
  // "stime 2024-01-31 08:15"; without a key, `trim` takes off the leading space.
  const takeDate = (value: Date | -1, key = '') =>
    setPicked(`${key} ${value === -1 ? value : DateFormatter(value, 'YYYY-MM-DD HH:mm')}`.trim())

  return (
    <Chapter>
      <Specimen
        name="DatePicker, AreaPicker, ColorPickerDialog"
        about="Sheets that hand back what was picked"
        ground="bare"
      >
        <SettingGroup>
          <SettingRow
            icon="check"
            title="onPickerConfirm"
            trailing={<Text testID="picked">{picked}</Text>}
          />
          <SettingRow
            icon="calendar-month-outline"
            title="DatePicker showForgotDate"
            onPress={() => date.current?.show('2024-01-31T08:15:00', 'stime')}
            testID="open-date"
          />
          <SettingRow
            icon="clock-outline"
            title="DatePicker showTime"
            onPress={() => dateTime.current?.show('2024-05-01T18:30:00')}
            testID="open-time"
          />
          <SettingRow
            icon="home-variant-outline"
            title="AreaPicker"
            onPress={() => area.current?.show()}
            testID="open-area"
          />
          <SettingRow
            icon="lightbulb-on-outline"
            title="ColorPickerDialog"
            onPress={() => setMixing(true)}
            testID="open-color"
          />
        </SettingGroup>
      </Specimen>
      <Specimen name="WheelPicker" about="Follows the finger, the mouse wheel and the arrow keys">
        <WheelPicker
          options={COUNTS}
          value={count}
          onChange={setCount}
          accessibilityLabel="WheelPicker"
        />
      </Specimen>
      <Specimen name="ColorPickerPanel" about="Mixes a colour by sliders or digits">
        <ColorPickerPanel
          color={color}
          onChange={setColor}
          getPreviewColors={(hex) => ['#FFFFFF', hex]}
        />
      </Specimen>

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
          // The dialog shows for as long as `mixing` is true, so confirming has to clear it just
          // as cancelling does.
          setMixing(false)
        }}
      />
    </Chapter>
  )
}
