import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

export type Section = 'comments' | 'likes'

interface Props {
  section: Section
  counts: Record<Section, number>
  onChoose: (section: Section) => void
  /** Missing on the user's own notes. */
  onDislike?: () => void
}

const NAMES = { comments: 'comment', likes: 'comment_like' } as const

/** The comments and the likes of a note, with their numbers, and what can be done against it. */
export function SectionBar({ section, counts, onChoose, onDislike }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={styles.bar}>
      <View style={styles.tabs} role="tablist">
        {(['comments', 'likes'] as const).map((key) => (
          <Press
            key={key}
            style={styles.tab}
            onPress={() => onChoose(key)}
            accessibilityRole="tab"
            aria-selected={key === section}
            testID={`note-page-${key}`}
          >
            <Text style={[styles.name, key !== section && { color: colors.quietText }]}>
              {t(NAMES[key])}
              {counts[key] > 0 && ` ${counts[key]}`}
            </Text>
          </Press>
        ))}
      </View>
      {onDislike && (
        <Press style={styles.dislike} onPress={onDislike} testID="note-page-unlike">
          <Icon name="emoticon-sad-outline" size={18} color={colors.quietText} />
          <Text style={styles.small}>{t('unlike')}</Text>
        </Press>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginTop: 12,
    paddingTop: 8,
    borderTopWidth: 1,
    borderTopColor: colors.entryLine,
  },
  tabs: { flexDirection: 'row', gap: 20 },
  tab: { minHeight: 44, minWidth: 44, justifyContent: 'center' },
  name: { ...fonts.title, fontWeight: '600' },
  dislike: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 44 },
  small: { ...fonts.subtitle, color: colors.quietText },
}))
