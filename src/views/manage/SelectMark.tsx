/*
 * A checkbox drawn as an icon button, which keeps no state of its own: the caller changes
 * `selected` in answer to `onPress`.
 */
import { IconButton } from '@/kit/IconButton'
import { useTheme } from '@/theme/styles'

interface Props {
  selected: boolean
  onPress: () => void
  /** What is selected. */
  name: string
  testID: string
}

export function SelectMark({ selected, onPress, name, testID }: Props) {
  const { colors } = useTheme()
  // Icon, colour and `aria-checked` follow the same flag, so screen readers hear what is seen.
  return (
    <IconButton
      name={selected ? 'check-circle' : 'circle-outline'}
      color={selected ? colors.brandText : colors.inactiveColor}
      onPress={onPress}
      accessibilityRole="checkbox"
      aria-checked={selected}
      accessibilityLabel={name}
      testID={testID}
    />
  )
}
