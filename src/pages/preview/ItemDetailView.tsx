import { useLayoutEffect, useState } from 'react'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import type { Stage } from '@/types/item'
import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { getImageUrl } from '@/utils/images'
import { navigation } from '@/utils/navigation'
import { ItemDetail, type ItemDetailShowOptions } from '@/utils/overlays'
import { ItemDetailOverlayHeader } from '@/views/ItemDetailOverlayHeader'
import { type FetchDetail, ItemDetailContent } from './ItemDetailContent'

interface Showing {
  /** Each call of `show` begins anew, also for the same work. */
  id: number
  options: ItemDetailShowOptions
  item: PreviewWork & { showOnly?: boolean }
  /** Null until it comes, and when nothing is known. */
  detail: CatalogueDetail | null
}

interface Props {
  /** The catalogues' code is large and comes when it is first needed. */
  fetchDetail: FetchDetail
}

/** The preview of a work that the user does not keep yet; the shell mounts it once. */
export function ItemDetailView({ fetchDetail }: Props) {
  const [visible, setVisible] = useState(false)
  const [showing, setShowing] = useState<Showing | null>(null)

  useLayoutEffect(() => {
    ItemDetail.setHost({
      show: (options) => {
        const item = { ...options.item, showOnly: options.showOnly }
        setShowing((last) => ({ id: (last?.id ?? 0) + 1, options, item, detail: null }))
        setVisible(true)
      },
      hide: () => setVisible(false),
    })
    return () => ItemDetail.setHost(null)
  }, [])

  if (!showing) return null
  const { id, options, item, detail } = showing

  const choose = (status: Stage) => {
    setVisible(false)
    options.close?.()
    options.save?.(item)
    const { showOnly: _, ...work } = item
    navigation.navigate('ItemDetail', {
      item: { ...work, image: detail?.image || item.image, detail: detail ?? {} },
      mode: status,
      itemId: options.itemRef,
      feedId: options.feedRef,
    })
  }

  return (
    <BottomSheet
      visible={visible}
      close={() => {
        setVisible(false)
        options.close?.()
      }}
      accessibilityLabel={item.title}
      testID="preview"
    >
      <ItemDetailOverlayHeader
        item={item}
        image={getImageUrl(detail?.image ? { image: detail.image } : item)}
        detailResult={detail}
        onOpen={choose}
      />
      <ItemDetailContent
        key={id}
        item={item}
        fetchDetail={fetchDetail}
        onDetailReady={(answer) =>
          // A newer work may have taken its place.
          setShowing((now) => (now?.id === id ? { ...now, detail: answer } : now))
        }
      />
    </BottomSheet>
  )
}
