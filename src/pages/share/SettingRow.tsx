/*
 * Lays out one labelled choice for a settings sheet; the title is also used alone above other
 * controls.
 */
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Segments } from '@/kit/Segments'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

/**
 * One T ties the segments, the value and the callback together, so a row of 'light' and 'dark'
 * cannot report anything else.
 */
interface SettingRowProps<T> {
  title: TextKey
  segments: readonly { value: T; label: string }[]
  value: T
  onChange: (value: T) => void
}

/** A choice in a sheet, below its name. */
export function SettingRow<T extends string | number>({ title, ...choice }: SettingRowProps<T>) {
  // The title key serves three times: translated as heading and accessibility label, and
  // untranslated as testID.
  const styles = useStyles()
  const t = useText()
  return (
    <>
      <SettingTitle title={title} />
      <View style={styles.row}>
        <Segments {...choice} accessibilityLabel={t(title)} testID={title} />
      </View>
    </>
  )
}

export function SettingTitle({ title }: { title: TextKey }) {
  const styles = useStyles()
  const t = useText()
  return <Text style={styles.title}>{t(title)}</Text>
}

const useStyles = createStyles(({ colors, fonts }) => ({
  title: { ...fonts.subtitle, paddingTop: 12, paddingHorizontal: 16, color: colors.quietText },
  row: { paddingTop: 8, paddingHorizontal: 16 },
}))
