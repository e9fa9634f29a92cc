import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react'
import { type StyleProp, StyleSheet, type TextInput, View, type ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { createStyles, useTheme } from '@/theme/styles'
import { ClearButton } from './ClearButton'
import { Input } from './Input'
import { Icon } from './icons/Icon'

export interface SearchBarRef {
  blur(): void
  /** Takes the place of the user's typing and is reported as such. */
  setText(text: string): void
}

interface SearchBarProps {
  placeholder?: string
  /** In the place of the magnifier. */
  searchIcon?: ReactNode
  /** Only the text to begin with; the field keeps its own. */
  searchTxt?: string
  onChangeText?: (text: string) => void
  onSubmitEditing?: (text: string) => void
  rightComponent?: ReactNode
  containerStyle?: StyleProp<ViewStyle>
  autoFocus?: boolean
  testID?: string
  ref?: Ref<SearchBarRef>
}

export function SearchBar({
  placeholder,
  searchIcon,
  searchTxt = '',
  onChangeText,
  onSubmitEditing,
  rightComponent,
  containerStyle,
  autoFocus,
  testID = 'search-bar',
  ref,
}: SearchBarProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const input = useRef<TextInput>(null)
  const [text, setText] = useState(searchTxt)
  const [focused, setFocused] = useState(false)
  const hint = placeholder ?? t('search_input_placeholder_keyword')

  const change = (next: string) => {
    setText(next)
    onChangeText?.(next)
  }
  useImperativeHandle(ref, () => ({ blur: () => input.current?.blur(), setText: change }))

  return (
    <View style={[styles.bar, focused && styles.focused, containerStyle]}>
      {searchIcon ?? <Icon name="magnify" size={20} color={colors.quietText} />}
      <Input
        ref={input}
        style={styles.input}
        value={text}
        onChangeText={change}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        onSubmitEditing={() => onSubmitEditing?.(text)}
        placeholder={hint}
        accessibilityLabel={hint}
        role="searchbox"
        returnKeyType="search"
        enterKeyHint="search"
        autoCorrect={false}
        autoCapitalize="none"
        autoFocus={autoFocus}
        testID={testID}
      />
      {text !== '' && (
        <ClearButton
          style={styles.clear}
          onPress={() => {
            change('')
            input.current?.focus()
          }}
          testID={`${testID}-clear`}
        />
      )}
      {rightComponent != null && text !== '' && <View style={styles.divider} />}
      {rightComponent}
    </View>
  )
}

const HEIGHT = 40

const useStyles = createStyles(({ colors, fonts }) => ({
  bar: {
    height: HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: HEIGHT / 2,
    borderWidth: 1,
    borderColor: colors.entryInner,
    backgroundColor: colors.entryInner,
  },
  focused: { borderColor: colors.brandText },
  input: { ...fonts.title, flex: 1, height: '100%' },
  clear: { width: 40, marginRight: -12 },
  divider: {
    height: 18,
    borderLeftWidth: StyleSheet.hairlineWidth,
    borderLeftColor: colors.inactiveColor,
  },
}))
