import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  title: string
  /** Without one there is nothing to open. */
  value?: string
  /** Whether the wheels for the value show below. */
  open: boolean
  toggle: () => void
  wheels: ReactNode
  /** Stands at the end of the row. */
  trailing?: ReactNode
  testID: string
}

/** A row whose value is turned on wheels right below it. */
export function FieldRow({ title, value, open, toggle, wheels, trailing, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <>
      <View style={styles.row}>
        <Press
          style={styles.field}
          onPress={toggle}
          disabled={value === undefined}
          aria-expanded={open}
          testID={testID}
        >
          <Text style={styles.title}>{title}</Text>
          {value !== undefined && (
            <>
              <Text style={[styles.value, open && styles.edited]}>{value}</Text>
              <Icon
                name={open ? 'chevron-up' : 'chevron-down'}
                size={20}
                color={colors.quietText}
              />
            </>
          )}
        </Press>
        {trailing}
      </View>
      {open && <View style={styles.wheels}>{wheels}</View>}
    </>
  )
}

const useStyles = createStyles(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  field: { flex: 1, minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 4 },
  title: { flex: 1 },
  value: { color: colors.quietText, fontVariant: ['tabular-nums'] },
  edited: { color: colors.text },
  // The chosen row of a wheel has the colour of the card.
  wheels: {
    margin: 4,
    paddingVertical: 4,
    borderRadius: 11,
    backgroundColor: colors.entryPanel,
  },
}))
