/*
 * Presents the platform accounts five at a time with a follow button each, and lets the user go on
 * to the feed once at least one is followed. The page number is local state, while the follows
 * live in the shared store, so turning the page loses none of them. The caller decides what
 * entering means.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import type { RecordListRef } from '@/kit/lists/useListTop'
import { SettingGroup } from '@/kit/SettingGroup'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { PlatformAccountRecord } from '@/types/platform'
import { showMsg } from '@/utils/toast'
import { FollowButton } from '../accounts/FollowButton'
import { isFollowed } from '../accounts/follows'
import { PlatformAvatar } from '../accounts/PlatformAvatar'
import { useListSpace } from '../CommunityPage'

/**
 * Accounts shown at once; both the slice and the number of pages depend on it.
 */
const PAGE = 5

/**
 * Any frequency that is not a key here is shown as irregular, so a new value from the server still
 * gets a text.
 */
const FREQUENCIES: Partial<Record<string, TextKey>> = {
  daily: 'update_freq_daily',
  weekly: 'update_freq_weekly',
  monthly: 'update_freq_monthly',
}

interface DiscoverGuideProps {
  accounts: readonly PlatformAccountRecord[]
  onEnterExplore: () => void
  /**
   * Receives the same scrollToTop handle that a list would offer, so the parent need not know that
   * this is a plain ScrollView.
   */
  ref?: Ref<RecordListRef>
}

/** The platform accounts, a few at a time, and the way to their posts. */
export function DiscoverGuide({ accounts, onEnterExplore, ref }: DiscoverGuideProps) {
  const styles = useStyles()
  const t = useText()
  const space = useListSpace()
  const scroller = useRef<ScrollView>(null)
  // The scroller is looked up at the time of the call, and nothing happens while it is not
  // mounted.
  useImperativeHandle(ref, () => ({ scrollToTop: () => scroller.current?.scrollTo({ y: 0 }) }))
  const [page, setPage] = useState(0)
  // Twelve accounts make 3 pages: 0 to 4, 5 to 9, then 10 and 11. The button goes from page 2 to
  // (2 + 1) % 3 = 0. It appears only with more than one page, so the remainder is never taken by
  // zero.
  const pages = Math.ceil(accounts.length / PAGE)

  // Looks at all accounts, not just the five in view. isFollowed reads the store at the moment of
  // the tap, so a follow that was just tapped counts before the server has answered.
  const enter = () => {
    if (accounts.some(isFollowed)) onEnterExplore()
    else showMsg(t('platform_follow_required'))
  }
  return (
    <ScrollView
      ref={scroller}
      contentContainerStyle={[styles.guide, space]}
      testID="discover-guide"
    >
      <Text style={styles.title} accessibilityRole="header">
        {t('platform_follow_guide_title')}
      </Text>
      <SettingGroup>
        {accounts.slice(page * PAGE, (page + 1) * PAGE).map((account) => (
          <View key={account.id} style={styles.row} testID={`account-${account.id}`}>
            <PlatformAvatar name={account.name} />
            <View style={styles.texts}>
              <Text style={styles.name} numberOfLines={1}>
                {account.name}
              </Text>
              <Text style={styles.frequency} numberOfLines={1}>
                {t(FREQUENCIES[account.update_freq] ?? 'update_freq_irregular')}
              </Text>
            </View>
            <FollowButton account={account} quiet />
          </View>
        ))}
      </SettingGroup>
      <View style={styles.actions}>
        {pages > 1 && (
          <Button
            kind="plain"
            icon="refresh"
            title={t('platform_shuffle')}
            onPress={() => setPage((page + 1) % pages)}
            testID="guide-shuffle"
          />
        )}
        <Button title={t('platform_enter_explore')} onPress={enter} testID="guide-enter" />
      </View>
    </ScrollView>
  )
}

/**
 * The texts take the width left between avatar and button, so long names are cut there and do not
 * push the button out.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  guide: { gap: 16, paddingHorizontal: 16 },
  title: { ...fonts.h3, fontWeight: '600', marginTop: 12 },
  row: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 4 },
  name: { ...fonts.title, fontWeight: '600' },
  frequency: { ...fonts.body, color: colors.quietText },
  actions: { gap: 8 },
}))
