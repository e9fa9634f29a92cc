/*
 * Finds one account by name among the platform accounts, gathers the first rankings from its posts
 * and shows them as posters in a row. Its id is shared through an atom. Loading starts on focus
 * until one load has succeeded, and the parent can force another through the ref. Every run has
 * its own abort signal, so that only the newest may change what is shown.
 */
import { useIsFocused } from '@react-navigation/native'
import { useSetAtom } from 'jotai'
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { endingWith } from '@/services/exchange'
import { getPlatformAccountFeeds, getPlatformAccounts } from '@/services/platform'
import { publicRankAccountIdAtom } from '@/state/community'
import { createStyles, useTheme } from '@/theme/styles'
import type { PublicRank } from '@/types/platform'
import { getRankThumbImage } from '@/utils/images'
import { navigation } from '@/utils/navigation'
import { firstRankings, type RankPost } from './first-rankings'

/**
 * Compared exactly with the name from the server. Without a match the shared id becomes null and
 * the strip stays empty.
 */
const ACCOUNT = 'Nomra公榜'

export interface CarouselRef {
  refresh(): Promise<void>
}

/** The newest public rankings, side by side; nothing until there are any. */
export function PublicRankCarousel({ ref }: { ref: Ref<CarouselRef> }) {
  const styles = useStyles()
  const focused = useIsFocused()
  const setAccount = useSetAtom(publicRankAccountIdAtom)
  const [posts, setPosts] = useState<readonly RankPost[]>([])
  // The controller of the latest run, kept so that the next run or a loss of focus can end it.
  const running = useRef<AbortController>(null)
  // Set after a load that ran to its end, even one that found no rankings, so focus alone does not
  // ask again.
  const loaded = useRef(false)

  const load = async (signal: AbortSignal) => {
    const accounts = await endingWith(signal, getPlatformAccounts)
    // A run that was replaced during the wait must not write the shared id over that of its
    // successor.
    if (signal.aborted) return
    const id = accounts.find(({ name }) => name === ACCOUNT)?.id ?? null
    setAccount(id)
    const found = id
      ? await firstRankings((cursor) =>
          endingWith(signal, () => getPlatformAccountFeeds(id, cursor)),
        )
      : []
    // Checked again, as gathering may take several requests. Without this an aborted run could
    // mark itself as loaded and show old posts.
    if (signal.aborted) return
    loaded.current = true
    setPosts(found)
  }
  // Ends the former run before it starts its own. The promise resolves even when the load fails,
  // so a parent that waits for it together with other work is not rejected by it.
  const refresh = async () => {
    running.current?.abort()
    const turn = new AbortController()
    running.current = turn
    // The client has logged it; what is shown stays.
    await load(turn.signal).catch(() => undefined)
  }
  useImperativeHandle(ref, () => ({ refresh }))

  // Clears an id left by an earlier mount. It stands before the effect that loads, since effects
  // run in order and the reset must come first.
  useEffect(() => setAccount(null), [setAccount])
  const look = useEffectEvent(() => {
    if (!loaded.current) void refresh()
  })
  // Leaving the screen aborts the run. If that was the first load, loaded is still false and the
  // next focus starts over.
  useEffect(() => {
    if (!focused) return
    look()
    return () => running.current?.abort()
  }, [focused])

  if (posts.length === 0) return null
  return (
    <ScrollView
      horizontal
      // Else phones with Android turn the page around it.
      nestedScrollEnabled
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.strip}
      testID="public-ranks"
    >
      {posts.map(({ id, payload }) => (
        <RankPoster key={id} rank={payload} />
      ))}
    </ScrollView>
  )
}

/**
 * The gradient and the caption share one style, so the shade lies exactly behind the title, over
 * the lower half. Without an image the brand colour of the poster shows through.
 */
function RankPoster({ rank }: { rank: PublicRank }) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      style={styles.poster}
      onPress={() => navigation.navigate('RankDetail', rank)}
      accessibilityLabel={rank.title}
      testID="public-rank"
    >
      {rank.image !== '' && (
        <Image source={{ uri: getRankThumbImage(rank.image) }} style={styles.cover} lazy />
      )}
      <Gradient
        colors={[colors.toast, colors.toast]}
        fadeIn
        towards="bottom"
        style={styles.caption}
      />
      <View style={styles.caption}>
        <Text style={styles.title} numberOfLines={2}>
          {rank.title}
        </Text>
      </View>
    </Press>
  )
}

/**
 * The height follows from it: 118 * 1.42 is about 168, so the caption covers some 84.
 */
const WIDTH = 118

const useStyles = createStyles(({ colors, fonts }) => ({
  strip: { gap: 10, paddingHorizontal: 12 },
  poster: {
    width: WIDTH,
    height: WIDTH * 1.42,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: colors.brand,
  },
  cover: { flex: 1 },
  caption: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    height: '50%',
    justifyContent: 'flex-end',
  },
  title: { ...fonts.subtitle, padding: 8, fontWeight: '700', color: '#fff' },
}))
