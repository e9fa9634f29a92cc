/*
 * Draws the search bar with a button for the mode in the place of its icon. Mode and text handling
 * belong to the parent: this component reports a new mode, each change of text and the submit. The
 * ref is passed on to the SearchBar, so the parent can reach the field itself.
 */
import type { Ref } from 'react'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { SearchBar, type SearchBarRef } from '@/kit/SearchBar'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { ActionSheet } from '@/utils/overlays'
import { MODE_NOTES, modeLabel, placeholderOf, SEARCH_MODES, type SearchMode } from './search-mode'

interface Props {
  mode: SearchMode
  onMode: (mode: SearchMode) => void
  /** The text to begin with. */
  text: string
  onChangeText: (text: string) => void
  onSubmit: () => void
  ref: Ref<SearchBarRef>
}

/** The search field, with the choice of what to look for at its left end. */
export function SearchField({ mode, onMode, text, onChangeText, onSubmit, ref }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()

  // The sheet answers with an index, so the options must keep the order and length of
  // SEARCH_MODES: an answer of 2 means SEARCH_MODES[2].
  const chooseMode = () =>
    ActionSheet.show({
      options: SEARCH_MODES.map((choice) => {
        // A mode with a note becomes a pair of label and note, any other a plain label.
        const note = MODE_NOTES[choice]
        return note ? ([t(modeLabel(choice)), note] as const) : t(modeLabel(choice))
      }),
      onPress: (index) => {
        const choice = SEARCH_MODES[index]
        // An index outside the modes is ignored. So is the current mode, since SearchScreen clears
        // the results on each call of onMode.
        if (choice !== undefined && choice !== mode) onMode(choice)
      },
    })

  return (
    <SearchBar
      ref={ref}
      searchTxt={text}
      onChangeText={onChangeText}
      onSubmitEditing={onSubmit}
      placeholder={t(placeholderOf(mode))}
      searchIcon={
        <Press style={styles.mode} onPress={chooseMode} aria-haspopup="menu" testID="search-mode">
          <Text style={styles.modeText} numberOfLines={1}>
            {t(modeLabel(mode))}
          </Text>
          <Icon name="chevron-down" size={16} color={colors.quietText} />
        </Press>
      }
      testID="search-input"
    />
  )
}

const useStyles = createStyles(({ fonts }) => ({
  mode: {
    height: 44,
    minWidth: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
  },
  modeText: { ...fonts.subtitle, fontWeight: '600' },
}))
