import { type ReactNode, useState } from 'react'
import { type LayoutChangeEvent, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { CommonHeader } from '@/kit/CommonHeader'
import { IconButton } from '@/kit/IconButton'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RefreshControl } from '@/kit/lists/RefreshControl'
import { RowList } from '@/kit/lists/RowList'
import { createStyles } from '@/theme/styles'
import type { SharedListItem } from '@/types/shared-list'
import { goBack } from '@/utils/navigation'
import { getItemTypeKey, getMemberOverall, getTypeTabs } from '@/views/shared-lists/progress'
import { HeadGround } from './HeadGround'
import { ListHead } from './ListHead'
import { type ShownType, TypeTabs } from './TypeTabs'
import type { ShownList } from './useSharedList'
import { WorkRow } from './WorkRow'

/** In lower windows the list's head scrolls away with its works. */
const ROOMY = 640

interface Props {
  shown: ShownList
  uid: string
  type: ShownType
  onType: (type: ShownType) => void
  /** At the end of the header. */
  actions: ReactNode
  canManage: boolean
  onRefresh: () => void
  onMembers: () => void
  onOpen: (item: SharedListItem) => void
  /** The user's own state was pressed. */
  onState: (item: SharedListItem) => void
}

/** The list itself: what it is about, and its works. */
export function ListPage({ shown, uid, type, onType, actions, canManage, ...on }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const roomy = useWindowDimensions().height >= ROOMY
  const [heights, setHeights] = useState({ bar: 0, head: 0 })
  const { detail, progress } = shown
  const { list, items, members } = detail

  const tabs = getTypeTabs(items)
  const chosen = tabs.length > 1 && tabs.some(({ key }) => key === type) ? type : 'all'
  const works = chosen === 'all' ? items : items.filter((item) => getItemTypeKey(item) === chosen)

  const measure =
    (part: keyof typeof heights) =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      const { height } = nativeEvent.layout
      setHeights((known) => (known[part] === height ? known : { ...known, [part]: height }))
    }
  const head = (
    <>
      <View onLayout={measure('head')}>
        {list.cover !== '' && (
          <HeadGround cover={list.cover} style={{ top: -heights.bar, bottom: 0 }} />
        )}
        <ListHead
          list={list}
          overall={getMemberOverall(items, progress, uid)}
          memberCount={members.length}
          onMembers={on.onMembers}
        />
      </View>
      {tabs.length > 1 && <TypeTabs tabs={tabs} chosen={chosen} onChoose={onType} />}
    </>
  )

  return (
    <>
      <View style={styles.bar} onLayout={measure('bar')}>
        {list.cover !== '' && !roomy && (
          // The same picture at the same place: the head scrolls away under it.
          <HeadGround cover={list.cover} style={{ top: 0, height: heights.bar + heights.head }} />
        )}
        <CommonHeader
          title={list.title}
          theme={list.cover ? 'transparent' : undefined}
          centerComponent={<View />}
          leftComponent={
            <IconButton
              name="chevron-left"
              size={28}
              color={list.cover ? '#fff' : undefined}
              onPress={goBack}
              accessibilityLabel={t('back')}
              testID="header-back"
            />
          }
          rightComponent={actions}
        />
      </View>
      {roomy && head}
      <RowList
        // Another type begins at the top.
        key={chosen}
        data={works}
        extraData={progress}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <WorkRow
            item={item}
            progress={progress[item.id]}
            uid={uid}
            onOpen={() => on.onOpen(item)}
            onState={() => on.onState(item)}
          />
        )}
        style={roomy ? undefined : styles.tucked}
        refreshControl={<RefreshControl refreshing={false} onRefresh={on.onRefresh} />}
        ListHeaderComponent={roomy ? undefined : head}
        ListEmptyComponent={
          <EmptyView text={canManage ? undefined : t('shared_list_owner_only_add')} />
        }
        contentContainerStyle={{ paddingHorizontal: 0, paddingBottom: bottom + 16 }}
        testID="shared-list-works"
      />
    </>
  )
}

const useStyles = createStyles(() => ({
  // Above the head, whose ground reaches up behind it.
  bar: { zIndex: 1, overflow: 'hidden' },
  // Or a hairline would part the two halves of the picture.
  tucked: { marginTop: -1 },
}))
