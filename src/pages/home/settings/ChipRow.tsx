/*
 * Draws one settings row in two shapes, picked by whether there are chips. With none it is a
 * single row that calls onAdd when pressed. With some it is a strip that scrolls sideways,
 * followed by buttons that stay in place. It keeps no state: each press goes to a callback of the
 * parent, and the row changes when new chips come in.
 */
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import type { IconName } from '@/kit/icons/Icon'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  /**
   * Also ends the accessibility label of each button, so that two of these rows on one page can be
   * told apart by ear.
   */
  title: string
  /** Without any, the row offers to add them. */
  chips: readonly string[]
  onAdd: () => void
  onHide: () => void
  /**
   * Without it the edit button is left out.
   */
  onEdit?: () => void
  onSort: () => void
  testID: string
}

/** The chips that Home shows above its lists, and what can be done with them. */
export function ChipRow({ title, chips, onAdd, onHide, onEdit, onSort, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // The hooks above must stay ahead of this early return, since React needs the same hooks in
  // every render. A row that is switched off looks the same as one without entries, as
  // RecordViewSettingScreen passes an empty list for both.
  if (chips.length === 0) {
    return (
      <SettingRow
        icon="plus"
        title={title}
        onPress={onAdd}
        chevron={false}
        testID={`${testID}-add`}
      />
    )
  }
  // A plain function that returns an element, called while rendering and not used as a component,
  // so it may not use hooks itself.
  const button = (name: IconName, action: string, onPress: () => void, id: string) => (
    <IconButton
      name={name}
      size={22}
      color={colors.subText}
      onPress={onPress}
      accessibilityLabel={`${action} ${title}`}
      testID={`${testID}-${id}`}
    />
  )
  // The index serves as key because two chips may carry the same text; the chips hold no state
  // that could end up at the wrong one.
  return (
    <View style={styles.row} testID={testID}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.chips}
      >
        {chips.map((chip, index) => (
          <View key={index} style={styles.chip}>
            <Text style={styles.text} numberOfLines={1}>
              {chip}
            </Text>
          </View>
        ))}
      </ScrollView>
      {button('close-circle-outline', t('home_settings_hide'), onHide, 'hide')}
      {onEdit && button('circle-edit-outline', t('edit'), onEdit, 'edit')}
      {button('swap-vertical', t('record_sort'), onSort, 'sort')}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 4,
  },
  chips: { alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  chip: {
    maxWidth: 180,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: dark ? colors.entryLine : colors.entryInner,
  },
  text: { ...fonts.subtitle },
}))
