/*
 * Shows a list of choices in a sheet at the bottom and hands the index of the chosen one to the
 * caller. The options come through the ActionSheet handle and GlobalOverlay, which also supplies
 * the close function. A choice either closes the sheet first and then reports, or reports first
 * and keeps the sheet open with a spinner until the caller's work has ended.
 */
import { useRef, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { groupRow } from '@/kit/frames'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { ActionSheet, type ActionSheetOption, type ActionSheetOptions } from '@/utils/overlays'
import { GlobalOverlay } from './GlobalOverlay'
import { SheetTitle } from './PickerBar'

/**
 * An empty title counts as none, so the sheet is then labelled with the general text for choices.
 */
export function ActionSheetOverlay() {
  const t = useText()
  return (
    <GlobalOverlay
      handle={ActionSheet}
      label={({ title }) => title || t('action_sheet_choices')}
      bottom
      testID="action-sheet"
    >
      {(options, close) => <ActionSheetContent {...options} close={close} />}
    </GlobalOverlay>
  )
}

type GivenOption = ActionSheetOptions['options'][number]

/**
 * Brings the three ways of giving an option into one shape: "Copy" becomes a label alone, and the
 * pair "Copy", "as text" a label with a description. Strings must be sorted out first, since "in"
 * throws on them.
 */
function readOption(option: GivenOption): ActionSheetOption {
  if (typeof option === 'string') return { label: option }
  if ('label' in option) return option
  return { label: option[0], description: option[1] }
}

function ActionSheetContent({
  options,
  title,
  selectedIndex = -1,
  onPress,
  afterClose = false,
  close,
}: ActionSheetOptions & { close(): boolean }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const list = useRef<ScrollView>(null)
  /** The option whose work the sheet waits for. */
  const [running, setRunning] = useState(-1)

  // An index outside the list marks nothing, and the rows are then plain buttons instead of radio
  // buttons.
  const marked = selectedIndex >= 0 && selectedIndex < options.length
  // Texts are centred only if no option is given as an object with a label; pairs are arrays
  // without that key and may be centred. One such object, or a marked choice, aligns the whole
  // sheet the other way.
  const centred =
    !marked && !options.some((option) => typeof option === 'object' && 'label' in option)

  const choose = (index: number) => {
    // The row whose work runs is not disabled, so a second press on it gets here and must not
    // start the work again.
    if (running >= 0) return
    if (afterClose) {
      setRunning(index)
      // Calling onPress within the promise chain turns even a synchronous throw into a rejection,
      // so the sheet closes however the work ends.
      void Promise.resolve(index).then(onPress).finally(close)
    } else if (close()) {
      // Reports only when close() has answered true; otherwise the press has no effect.
      onPress(index)
    }
  }

  return (
    <>
      {title && (
        <View style={styles.title}>
          <SheetTitle numberOfLines={3} testID="action-sheet-title">
            {title}
          </SheetTitle>
        </View>
      )}
      <ScrollView
        ref={list}
        style={styles.list}
        bounces={false}
        role={marked ? 'radiogroup' : undefined}
      >
        {options.map((given, index) => {
          const option = readOption(given)
          const { label, description, icon, rightIcon } = option
          // Strings and pairs cannot carry the flag, so a label that is exactly one of these words
          // counts as destructive, too. It colours the label and icon and keeps the check mark
          // away.
          const destructive = option.destructive || label === '删除' || label === t('delete')
          const color = destructive ? colors.dangerText : colors.text
          const selected = index === selectedIndex
          return (
            <Press
              key={index}
              style={[styles.row, index > 0 && styles.later, centred && styles.centredRow]}
              onPress={() => choose(index)}
              disabled={running >= 0 && running !== index}
              // A long list opens at the present choice.
              onLayout={({ nativeEvent: { layout } }) => {
                // Leaves three rows in view above the choice: one at 500 points with a height of
                // 50 scrolls the list to 350. It has to wait for the layout, as the position is
                // unknown before.
                if (selected)
                  list.current?.scrollTo({ y: layout.y - 3 * layout.height, animated: false })
              }}
              accessibilityRole={marked ? 'radio' : 'button'}
              aria-checked={marked ? selected : undefined}
              accessibilityLabel={description ? `${label}, ${description}` : label}
              testID={`action-sheet-option-${index}`}
            >
              {icon && <Icon name={icon} size={22} color={color} />}
              <View style={styles.texts}>
                <Text style={[{ color }, centred && styles.centredText]}>{label}</Text>
                {description && (
                  <Text style={[styles.description, centred && styles.centredText]}>
                    {description}
                  </Text>
                )}
              </View>
              {rightIcon && <Icon name={rightIcon} size={20} color={colors.quietText} />}
              {running === index && <Spinner />}
              {selected && !destructive && running !== index && (
                <Icon name="check" size={20} color={colors.brandText} />
              )}
            </Press>
          )
        })}
      </ScrollView>
    </>
  )
}

/**
 * Without growth a short list is only as high as its rows. The line belongs to the top of each row
 * but the first, so none stands at the outer edges.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  title: { paddingHorizontal: 24, paddingTop: 4, paddingBottom: 16 },
  list: {
    flexGrow: 0,
    marginHorizontal: 16,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
  },
  row: {
    ...groupRow,
    paddingVertical: 10,
  },
  later: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.entryLine },
  centredRow: { justifyContent: 'center' },
  texts: { flex: 1, gap: 3 },
  centredText: { textAlign: 'center' },
  description: { ...fonts.body, color: colors.quietText },
}))
