/*
 * Describes the links of the person's page as plain data, apart from the views that draw them.
 * `usePersonEntries` reads the user, the counts and the unread state from atoms and builds the
 * lists anew at each render, so badges and destinations follow those values. A view hands the
 * tapped entry to `runEntry`, which turns its `action` into a navigation.
 */
import { CommonActions } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { FEEDBACK_URL, HAS_CONTACT } from '@/constants/settings'
import { useText } from '@/i18n/i18n'
import type { IconName } from '@/kit/icons/Icon'
import { isWXAppInstalled } from '@/services/wechat'
import { statisticAtom } from '@/state/statistics'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import type { AllParams, RouteName } from '@/types/routes'
import { navigation } from '@/utils/navigation'

/** A screen and its parameters. */
type Destination = { [K in RouteName]: readonly [name: K, params?: AllParams[K]] }[RouteName]

/**
 * `id` is both the React key and a part of the test id, so it must be unique among the entries
 * shown. `action` ties each route name to that route's own parameters, so a wrong pair fails to
 * compile.
 */
export interface Entry {
  id: string
  icon: IconName
  title: string
  /** The screen that it opens. */
  action: Destination
  value?: number
  /** A count or, when empty, a dot. */
  badge?: number | string
}

/**
 * Taking the pair apart loses the link between name and parameters in the types, but the pair was
 * already checked where the entry was written.
 */
export function runEntry({ action: [name, params] }: Entry): void {
  navigation.dispatch(CommonActions.navigate(name, params))
}

/** The maker's feedback page works together with WeChat. */
function useWeChat(): boolean {
  // Starts as true, so the feedback row is there until the check says no. If the check fails, the
  // row stays and the error is only logged.
  const [installed, setInstalled] = useState(true)
  useEffect(() => {
    isWXAppInstalled().then(setInstalled, (error: unknown) => console.warn('[wechat]:', error))
  }, [])
  return installed
}

/** Everything that the person's page leads to, from its header to its last row. */
export function usePersonEntries(): { header: Entry[]; tiles: Entry[]; groups: Entry[][] } {
  const t = useText()
  const { unread_count: unread, hasUpdate } = useAtomValue(userConfigAtom)
  // A missing count becomes 0 and is shown as such, because the page leaves out a value only when
  // it is undefined.
  const { feed: notes = 0 } = useAtomValue(statisticAtom)
  const { uid } = useAtomValue(userInfoAtom)
  const hasWeChat = useWeChat()

  const header: Entry[] = [
    {
      id: 'scan',
      icon: 'qrcode-scan',
      title: t('person_scan'),
      // Only who is signed in can let another device in.
      action: uid ? ['QrScan'] : ['SignIn'],
    },
    {
      id: 'settings',
      icon: 'cog',
      title: t('setting'),
      action: ['PersonSetting'],
      badge: hasUpdate ? '' : undefined,
    },
  ]
  // No unread messages give undefined and therefore no badge, 99 gives the number itself, and 100
  // gives three dots. The Message screen still receives the full count.
  const tiles: Entry[] = [
    {
      id: 'messages',
      icon: 'email-outline',
      title: t('notification'),
      action: ['Message', { unreadCount: unread }],
      badge: unread > 99 ? '...' : unread || undefined,
    },
    { id: 'charts', icon: 'chart-areaspline', title: t('statistic'), action: ['Charts'] },
  ]
  const record: Entry[] = [
    {
      id: 'tickets',
      icon: 'ticket-confirmation-outline',
      title: t('person_ticket'),
      action: ['Ticket'],
    },
    {
      id: 'notes',
      icon: 'lightbulb-on-outline',
      title: t('statistic_feed'),
      action: ['LocalFeedList'],
      value: notes,
    },
    {
      id: 'labels',
      icon: 'tag-multiple-outline',
      title: `${t('label')}/${t('tab_rank')}`,
      action: ['RankingLabel'],
    },
    {
      id: 'channels',
      icon: 'bookmark-multiple-outline',
      title: t('channel'),
      action: ['ChannelList'],
    },
    {
      id: 'collected',
      icon: 'cards-heart-outline',
      title: t('global_rank_collect'),
      action: ['FavoriteRank'],
    },
  ]
  const maker: Entry[] = []
  if (HAS_CONTACT) {
    maker.push({
      id: 'contact',
      icon: 'comment-processing-outline',
      title: t('contact'),
      action: ['Feedback'],
    })
  }
  // Needs both the address and WeChat. Once the check finds the app missing, the next render
  // leaves this row out.
  if (FEEDBACK_URL && hasWeChat) {
    maker.push({
      id: 'feedback',
      icon: 'comment-alert-outline',
      title: t('feedback'),
      action: ['WebView', { url: FEEDBACK_URL, title: t('feedback') }],
    })
  }
  // Without contact and feedback `maker` is empty and is dropped, so the page draws no empty
  // group. `record` has fixed entries and so always comes first.
  return { header, tiles, groups: [record, maker].filter((group) => group.length > 0) }
}
