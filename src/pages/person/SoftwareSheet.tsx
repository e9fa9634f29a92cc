/*
 * Lists outside packages and their licences in a bottom sheet, grouped by what they are used for.
 * The list comes from a JSON file imported as a module, so showing it needs no request. The sheet
 * keeps no state: title, visibility and the way to close it pass straight through from the parent.
 */
import { View } from 'react-native'
import { useLanguage } from '@/i18n/i18n'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import software from '@/kit/policy/software.json'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface SoftwareSheetProps {
  title: string
  visible: boolean
  close: () => void
}

/** The outside software that the app is built on, with its licences. */
export function SoftwareSheet(props: SoftwareSheetProps) {
  const styles = useStyles()
  // Each `purpose` needs a text for every language that this can return, or its heading stays
  // blank. The groups are keyed by the English text whatever the language, so those texts must
  // differ from each other, as must the package names within a group.
  const language = useLanguage()
  return (
    <BottomSheet {...props} testID="software">
      <SheetScrollView contentContainerStyle={styles.list}>
        {software.map(({ purpose, packages }) => (
          <View key={purpose.en} style={styles.group}>
            <Text style={styles.purpose} accessibilityRole="header">
              {purpose[language]}
            </Text>
            {packages.map(({ name, licence }) => (
              <View key={name} style={styles.row}>
                <Text style={styles.name}>{name}</Text>
                <Text style={styles.licence}>{licence}</Text>
              </View>
            ))}
          </View>
        ))}
      </SheetScrollView>
    </BottomSheet>
  )
}

/**
 * Only the package name may shrink, so a long one wraps while the licence beside it keeps its full
 * width.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  list: { gap: 24, padding: 16 },
  group: { gap: 8 },
  purpose: { ...fonts.subtitle, color: colors.quietText },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1 },
  licence: { ...fonts.subtitle, color: colors.quietText },
}))
