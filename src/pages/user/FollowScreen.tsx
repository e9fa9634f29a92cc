import { useIsFocused } from '@react-navigation/native'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { byNumber, idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { Screen } from '@/kit/Screen'
import { useAlone } from '@/kit/useAlone'
import { useParams } from '@/kit/useParams'
import { getFollowees, getFollowers, removeFollower, setUnFollow } from '@/services/follows'
import { followVersionAtom } from '@/state/follow-version'
import { store } from '@/state/store'
import type { FollowUser } from '@/types/community'
import { Alert } from '@/utils/overlays'
import { PillButton } from './PillButton'
import { UserRow } from './UserRow'

const PAGE = 40

const askFollowees = byNumber(PAGE, idOf, async (page, size) => {
  const { followees: list, ...rest } = await getFollowees(page, size)
  return { list, ...rest }
})

const askFollowers = byNumber(PAGE, idOf, async (page, size) => {
  const { followers: list, ...rest } = await getFollowers(page, size)
  return { list, ...rest }
})

const SIDES = {
  followees: {
    title: '关注的人',
    ask: askFollowees,
    end: setUnFollow,
    button: 'user_info_unfollow',
    question: 'user_info_unfollow_confirm',
  },
  followers: {
    title: '被关注的人',
    ask: askFollowers,
    end: removeFollower,
    button: 'user_info_remove_follower',
    question: 'user_info_remove_follower_confirm',
  },
} as const

/** Whom the user follows, or who follows the user. */
export function FollowScreen() {
  const { mode = 1 } = useParams('Follow') ?? {}
  const side = mode === 1 ? 'followees' : 'followers'
  return <People key={side} side={side} />
}

function People({ side }: { side: keyof typeof SIDES }) {
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { title, ask, end, button, question } = SIDES[side]
  const { list, refresh, remove } = usePagedList(idOf, ask)
  const { alone } = useAlone()

  /** What the rows were loaded under. */
  const version = useRef(store.get(followVersionAtom))
  const isFocused = useIsFocused()
  const catchUp = useEffectEvent(() => {
    const now = store.get(followVersionAtom)
    if (now === version.current) return
    version.current = now
    void refresh()
  })
  useEffect(() => {
    if (isFocused) catchUp()
  }, [isFocused])

  const endFollow = async ({ id }: FollowUser) => {
    if (!(await end(id))) return
    version.current = store.get(followVersionAtom)
    remove(id)
  }
  const askToEnd = (user: FollowUser) =>
    Alert.show({
      title: t(question, { name: user.nickname }),
      onConfirm: () => void alone(() => endFollow(user)),
    })

  return (
    <Screen title={title} testID={side}>
      <RefreshListView
        {...list}
        renderItem={({ item }) => (
          <UserRow {...item}>
            <PillButton
              title={t(button)}
              accessibilityLabel={`${t(button)} ${item.nickname}`}
              onPress={() => askToEnd(item)}
              testID="follow-end"
            />
          </UserRow>
        )}
        ListEmptyText="还没有关注的人哦～"
        contentContainerStyle={{ paddingBottom: bottom }}
      />
    </Screen>
  )
}
