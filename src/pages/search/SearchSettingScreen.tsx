/*
 * Lets the user tick the sources to search for each type of work and save the choice to the user's
 * settings. Presses change only a draft kept in this component, and the page is drawn from it as
 * long as it belongs to the table now saved. Saving writes a copy of what is shown to
 * userSettingAtom; leaving the page without saving loses the draft.
 */
import { useAtom } from 'jotai'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { COMMON } from '@/constants/common'
import { builtKey, useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { Gradient } from '@/kit/Gradient'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { SEARCH_ORIGIN } from '@/search/offered-sources'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import type { SearchOriginTable } from '@/types/search'
import { showMsg, whileLoading } from '@/utils/toast'
import { chosenSources, toggleSource } from './source-choice'

/** What to know of a source before choosing it; the same in every language. */
const NOTES: ReadonlyMap<string, string> = new Map([
  ['goodreads', '科学上网，不懂勿开'],
  ['Bangumi', '科学上网，不懂勿开'],
  ['TMDB', '不稳定'],
  ['喜马拉雅', '极不稳定'],
])

/** Which catalogues a search asks, for each type; counts once it is saved. */
export function SearchSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const [{ searchOrigin }, setSetting] = useAtom(userSettingAtom)
  // The draft is matched to this table by identity, so chosenSources has to give the same object
  // for an unchanged setting; a new one on each render would discard each press.
  const saved = chosenSources(searchOrigin)
  // Unset until the first press. It keeps the saved table it started from beside the edited one.
  const [draft, setDraft] = useState<{ of: SearchOriginTable; table: SearchOriginTable }>()
  // Once another table is saved, the draft no longer matches and drops out without an effect to
  // reset it: a draft made of table A is ignored as soon as B is the saved one.
  const selection = draft?.of === saved ? draft.table : saved

  const save = async () => {
    // Success is told only after the write has been awaited. A failure leaves the draft untouched
    // here, so the ticks stay and can be saved again.
    try {
      // A deep copy, so the stored setting shares no arrays with the table this page goes on
      // using.
      await setSetting({ searchOrigin: structuredClone(selection) })
      showMsg(t('save_success'))
    } catch (error) {
      // The cell has logged it.
      showMsg(t(knownReason(error) ?? 'save_failed'))
    }
  }

  return (
    <Screen
      title={t('search_setting')}
      rightComponent={
        <Button
          kind="plain"
          title={t('save')}
          onPress={() => void whileLoading(save)}
          testID="search-settings-save"
        />
      }
      ground="soft"
      testID="search-settings"
    >
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <Text style={styles.tip}>Tips: {t('search_setting_tip')}</Text>
        {COMMON.TABS.map((key) => (
          <View key={key} style={styles.card}>
            <Text style={styles.title} accessibilityRole="header">
              {t(builtKey(`search_origin_${key}`))}
            </Text>
            <View style={styles.sources}>
              {SEARCH_ORIGIN[key].map((label) => {
                // A type without an entry in the table counts as having nothing chosen.
                const chosen = selection[key]?.includes(label) ?? false
                // Shown below the label and also read out with it: "TMDB" becomes "TMDB, 不稳定".
                // Sources without a note are read by their label alone.
                const note = NOTES.get(label)
                // Each press starts from what is shown: the first from the saved table, the next
                // from the draft, so ticks add up. The gradient comes before the texts because
                // later siblings are drawn on top of it.
                return (
                  <Press
                    key={label}
                    style={[styles.source, chosen && styles.chosen]}
                    onPress={() =>
                      setDraft({ of: saved, table: toggleSource(selection, key, label) })
                    }
                    accessibilityRole="checkbox"
                    aria-checked={chosen}
                    accessibilityLabel={note ? `${label}, ${note}` : label}
                    testID={`source-${key}-${label}`}
                  >
                    {chosen && (
                      <Gradient colors={FILL} towards="diagonal" style={StyleSheet.absoluteFill} />
                    )}
                    <Text style={[styles.label, chosen && styles.chosenText]}>{label}</Text>
                    {note && <Text style={[styles.note, chosen && styles.chosenText]}>{note}</Text>}
                  </Press>
                )
              })}
            </View>
          </View>
        ))}
      </FormScrollView>
    </Screen>
  )
}

/**
 * Kept outside the component, so each render passes the same array.
 */
const FILL = ['#5a50b2', '#4771c9', '#7890d4']

/**
 * A chosen source makes its border transparent instead of removing it, so its size does not change
 * with a press. The hidden overflow cuts the gradient to the round corners, and the white letters
 * are fixed because the gradient's colours do not follow the theme either.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8 },
  tip: {
    ...fonts.subtitle,
    lineHeight: (fonts.subtitle.fontSize ?? 0) * 1.45,
    color: colors.quietText,
  },
  card: { gap: 12, padding: 16, borderRadius: 14, backgroundColor: colors.entryPanel },
  title: { ...fonts.h4, fontWeight: '600' },
  sources: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  source: {
    minWidth: 100,
    minHeight: 50,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.text,
    overflow: 'hidden',
  },
  chosen: { borderColor: 'transparent' },
  label: { ...fonts.title },
  note: { ...fonts.content, color: colors.quietText },
  chosenText: { color: '#fff' },
}))
