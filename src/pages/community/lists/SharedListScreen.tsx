/*
 * Puts the public rankings and a heading on top of the user's shared lists, all in one scrolling
 * list. The two parts load on their own: the rows through a hook here, the rankings inside the
 * carousel, which is reached by its ref. Pulling down or trying again reloads both.
 */
import type { FlashListRef } from '@shopify/flash-list'
import { useRef } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { LoadAgain } from '@/kit/lists/LoadAgain'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { useListTop } from '@/kit/lists/useListTop'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { type CommunityPageProps, useListSpace } from '../CommunityPage'
import { type CarouselRef, PublicRankCarousel } from './PublicRankCarousel'
import { SharedListCard } from './SharedListCard'
import { SharedListCreateButton } from './SharedListCreateButton'
import { type ListRow, useSharedLists } from './useSharedLists'

/** Public rankings, and the lists that the user keeps together with others. */
export function SharedListScreen({ ref }: CommunityPageProps) {
  const styles = useStyles()
  const t = useText()
  const space = useListSpace()
  const list = useRef<FlashListRef<ListRow>>(null)
  const top = useListTop(list, ref)
  // The carousel lives in the header of the list and keeps its own posts; this ref is the only way
  // from here to reload them.
  const carousel = useRef<CarouselRef>(null)
  const { rows, state, load } = useSharedLists()
  // Settles when both are through. While the carousel is not mounted, the optional call yields
  // undefined and only the rows count.
  const loadAll = () => Promise.all([load(), carousel.current?.refresh()])

  // The list gets a fixed Idle, as the rows come in one piece and not by pages. How the load went
  // is told by the empty component instead: state picks one of three views, and a new state needs
  // an entry there.
  return (
    <RefreshListView
      ref={list}
      data={rows}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <SharedListCard list={item} />}
      {...top}
      state="Idle"
      onHeaderRefresh={loadAll}
      ListHeaderComponent={
        <>
          <PublicRankCarousel ref={carousel} />
          <View style={styles.heading}>
            <Text style={styles.title} accessibilityRole="header">
              {t('rank_mine')}
            </Text>
            <SharedListCreateButton />
          </View>
        </>
      }
      ListEmptyComponent={
        {
          loading: <Loading />,
          failed: <LoadAgain load={loadAll} text={t('shared_list_offline')} />,
          ready: <EmptyView text={t('shared_list_empty')} />,
        }[state]
      }
      contentContainerStyle={space}
      testID="shared-lists"
    />
  )
}

/**
 * The heading keeps a height of 52, with less padding on the right, where the button stands.
 */
const useStyles = createStyles(({ fonts }) => ({
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingLeft: 12,
    paddingRight: 4,
  },
  title: { ...fonts.h4, fontWeight: '600' },
}))
