/*
 * Shows one tab for each season, in the order given, and reports the number of the one pressed. It
 * keeps no choice itself: the parent passes `chosen` back in. Each tab hands its layout, and
 * whether it is the chosen one, to the hook that also holds the strip's ref.
 */
import { View } from 'react-native'
import { Press } from '@/kit/Press'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { SeasonRecord } from '@/types/search'
import { useChosenInSight } from '../useChosenInSight'

interface Props {
  seasons: readonly SeasonRecord[]
  /** The number of the season whose episodes show. */
  chosen: number | undefined
  onChoose: (season: number) => void
}

/** The seasons' names in a line; it begins where the chosen one can be seen. */
export function SeasonTabs({ seasons, chosen, onChoose }: Props) {
  const styles = useStyles()
  const { strip, onEntryLayout } = useChosenInSight(MARGIN)
  return (
    <Strip ref={strip} contentContainerStyle={styles.tabs} role="tablist" testID="seasons">
      {seasons.map(({ id, name, season_number: number }) => {
        // Compared by season number, not by id or position. When `chosen` is undefined, no tab is
        // marked.
        const isChosen = number === chosen
        return (
          <Press
            key={id}
            style={styles.tab}
            onLayout={(event) => onEntryLayout(isChosen, event)}
            onPress={() => onChoose(number)}
            accessibilityRole="tab"
            aria-selected={isChosen}
            testID={`season-${number}`}
          >
            <Text style={[styles.name, isChosen && styles.chosenName]} numberOfLines={1}>
              {name}
            </Text>
            <View style={[styles.bar, isChosen && styles.chosenBar]} />
          </Press>
        )
      })}
    </Strip>
  )
}

/**
 * Serves both as the strip's side padding and as the hook's argument, so the two stay equal.
 */
const MARGIN = 16

/**
 * The bar takes up its room under every tab and merely gains a colour under the chosen one, so
 * choosing does not change the height.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  tabs: { gap: 20, paddingHorizontal: MARGIN },
  tab: {
    minWidth: 44,
    minHeight: 44,
    maxWidth: 200,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { ...fonts.title, color: colors.quietText },
  chosenName: { fontWeight: '600', color: colors.text },
  bar: { width: 18, height: 3, marginTop: 4, borderRadius: 2 },
  chosenBar: { backgroundColor: colors.brandText },
}))
