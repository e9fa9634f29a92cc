/*
 * Shows a text field for a phone number beside a fixed country code, and cleans each entry before
 * the caller gets it. The caller holds the value, and the code in front never becomes part of it.
 */
import type { ComponentProps } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'
import { phoneDigits } from '@/utils/contact'

const DIGITS = 11

/** For a mobile number of mainland China; its country code is only shown. */
export function PhoneField({ onChangeText, ...field }: ComponentProps<typeof TextField>) {
  const styles = useStyles()
  const t = useText()
  // Props before the spread are defaults that a caller may replace, as PhoneProofFields does with
  // autoComplete. onChangeText comes after it, so the cleaning always applies: of 13 digits, the
  // first 11 are passed on.
  return (
    <View style={styles.row}>
      <View style={styles.country}>
        <Text>+86</Text>
      </View>
      <View style={styles.field}>
        <TextField
          placeholder={t('register_phone_placeholder')}
          keyboardType="phone-pad"
          autoComplete="tel-national"
          testID="phone"
          {...field}
          onChangeText={(text) => onChangeText(phoneDigits(text).slice(0, DIGITS))}
        />
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  row: { flexDirection: 'row', gap: 8 },
  country: {
    height: 48,
    paddingHorizontal: 14,
    borderRadius: 14,
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  field: { flex: 1 },
}))
