import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { column } from '@/kit/frames'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { SharedListHead } from '@/types/shared-list'
import { getImageUrl } from '@/utils/images'
import { ProgressBar } from '@/views/shared-lists/ProgressBar'
import type { MemberOverall } from '@/views/shared-lists/progress'

interface Props {
  list: SharedListHead
  /** The user's own. */
  overall: MemberOverall
  memberCount: number
  onMembers: () => void
}

/** What a list is about, and how far the user is with it. */
export function ListHead({ list, overall, memberCount, onMembers }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { cover, title, description } = list
  const onCover = cover !== ''
  const quiet = onCover ? styles.quietOnCover : styles.quiet
  const { done, doing, total, percent } = overall
  const numbers = [
    `${done}/${total}`,
    ...(doing > 0 ? [t('shared_list_overall_doing', { count: doing })] : []),
  ].join(' · ')

  return (
    <View style={styles.head}>
      <View style={styles.about}>
        {onCover ? (
          <Image source={{ uri: getImageUrl({ image: cover }) }} style={styles.cover} />
        ) : (
          <View style={[styles.cover, styles.noCover]}>
            <Icon name="playlist-star" size={36} color={colors.inactiveColor} />
          </View>
        )}
        <View style={styles.texts}>
          <Text
            style={[styles.title, onCover && styles.onCover]}
            numberOfLines={2}
            accessibilityRole="header"
            testID="shared-list-title"
          >
            {title}
          </Text>
          {description !== '' && (
            <Text style={[styles.description, quiet]} numberOfLines={2}>
              {description}
            </Text>
          )}
        </View>
      </View>
      <View style={styles.progress}>
        <View style={styles.overall}>
          <ProgressBar percent={percent} onCover={onCover} />
          <Text style={[styles.numbers, quiet]} testID="shared-list-overall">
            {numbers}
          </Text>
        </View>
        <Press
          style={[styles.members, onCover && styles.membersOnCover]}
          onPress={onMembers}
          hitSlop={MEMBERS_SLOP}
          testID="shared-list-participants"
        >
          <Text style={[styles.membersText, onCover && styles.onCover]} numberOfLines={1}>
            {t('shared_list_participants', { count: memberCount })}
          </Text>
        </Press>
      </View>
    </View>
  )
}

const MEMBERS_SLOP = { top: 6, bottom: 6 }

const useStyles = createStyles(({ colors, fonts }) => ({
  head: {
    ...column,
    gap: 16,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 16,
  },
  about: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  cover: { width: 76, height: 100, borderRadius: 8 },
  noCover: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  texts: { flex: 1, gap: 6 },
  title: { ...fonts.h3, fontWeight: '600' },
  description: { ...fonts.subtitle },
  onCover: { color: '#fff' },
  quiet: { color: colors.quietText },
  quietOnCover: { color: 'rgba(255,255,255,0.85)' },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  overall: { flex: 1, gap: 6 },
  numbers: { ...fonts.body, fontVariant: ['tabular-nums'] },
  members: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.inactiveColor,
  },
  membersOnCover: { borderColor: 'rgba(255,255,255,0.7)' },
  membersText: { ...fonts.subtitle, fontWeight: '500' },
}))
