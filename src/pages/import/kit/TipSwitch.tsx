/*
 * Draws a setting row that ends in an information button and a switch. The button opens an alert
 * with the explanation, while the switch reports straight to the caller, which holds the value.
 */
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { SettingRow } from '@/kit/SettingRow'
import { Switch } from '@/kit/Switch'
import { createStyles, useTheme } from '@/theme/styles'
import { Alert } from '@/utils/overlays'

interface Props {
  title: TextKey
  /** Explains it when asked. */
  tip: TextKey
  /**
   * Together with `onValueChange` and `disabled`, this reaches the switch untouched through the
   * rest props.
   */
  value: boolean
  onValueChange: (value: boolean) => void
  disabled?: boolean
  /**
   * Names the switch; the information button gets the same id with `-tip` after it.
   */
  testID: string
}

/** A choice for an import. */
export function TipSwitch({ title, tip, testID, ...props }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Shared by the row, the alert and both spoken labels.
  const name = t(title)
  return (
    <SettingRow
      title={name}
      trailing={
        <View style={styles.end}>
          <IconButton
            name="information-outline"
            size={20}
            color={colors.quietText}
            onPress={() =>
              Alert.show({
                title: name,
                message: t(tip),
                buttons: [{ text: t('confirm'), style: 'primary' }],
              })
            }
            accessibilityLabel={t('import_about', { name })}
            testID={`${testID}-tip`}
          />
          <Switch {...props} accessibilityLabel={name} testID={testID} />
        </View>
      }
    />
  )
}

const useStyles = createStyles(() => ({
  end: { flexDirection: 'row', alignItems: 'center', gap: 4 },
}))
