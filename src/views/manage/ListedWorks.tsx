/*
 * Renders an arrangement of works that the caller owns: the component keeps neither rows nor
 * selection itself. Taps on a mark or a top button and finished drags call methods of `works`, and
 * the list is drawn again from the rows and selection that come back in it. None of these calls
 * stores anything; `save` is handed through ManagedPage to the header for that. Adding starts in
 * the foot, which calls `onAdd`.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { EmptyView } from '@/kit/lists/EmptyView'
import { SortableFlatList } from '@/kit/lists/SortableFlatList'
import { moveRow } from '@/kit/lists/sorting'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { useQuickTap } from '@/kit/useQuickTap'
import { createStyles, useTheme } from '@/theme/styles'
import { type Covers, getItemThumbImage } from '@/utils/images'
import { formatAuthor } from '@/utils/text'
import { ManagedPage } from './ManagedPage'
import { PickFoot } from './PickFoot'
import { SelectMark } from './SelectMark'
import type { Managed } from './useManaged'

/**
 * Given to the list as the height of a row, so the content has to fit in it: the 57 high cover
 * leaves 15.
 */
const ROW_HEIGHT = 72

/** A work in a list, whether the user has it in their record or not. */
export interface ListedWork extends Covers {
  /**
   * Keys the row in the list, the selection and the removal, so it has to be unique within one
   * list.
   */
  id: string
  title: string
  author: string | string[]
}

interface Props<T extends ListedWork> {
  title: string
  works: Managed<T>
  /** Works of others have no page of their own. */
  onOpen?: (work: T) => void
  onAdd: () => void
  save: () => Promise<void>
  /** In the header, while nothing is managed. */
  action?: ReactNode
  /** Begins the names of the parts. */
  testID: string
}

/** The page of a list's works, which are put in order, added and removed. */
export function ListedWorks<T extends ListedWork>({
  title,
  works,
  onOpen,
  onAdd,
  save,
  action,
  testID,
}: Props<T>) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // While the works are being read `rows` is undefined and becomes an empty list here. That does
  // not show the empty text too early, because ManagedPage checks `works.rows` itself and shows
  // its loading sign instead of the children.
  const { rows = [], managing, selected } = works
  // Called once here, not in `renderWork`, so that one guard covers the top buttons of all rows:
  // the second of two quick taps lands on another row's button.
  const isQuickTap = useQuickTap()

  const summaryOf = (work: T) => (
    <>
      <Image source={{ uri: getItemThumbImage(work), id: work.id }} style={styles.cover} />
      <View style={styles.texts}>
        <Text numberOfLines={1}>{work.title}</Text>
        <Text style={styles.author} numberOfLines={1}>
          {formatAuthor(work.author)}
        </Text>
      </View>
    </>
  )
  // The top button moves the row from `index` to 0 and gives `arrange` the whole new order, as a
  // finished drag does. `arrange` also switches managing on, which brings out the marks and
  // handles.
  const renderWork = ({ item, index }: { item: T; index: number }) => (
    <View style={styles.row} testID={`${testID}-row`}>
      {managing && (
        <SelectMark
          selected={selected.has(item.id)}
          onPress={() => works.toggle(item.id)}
          name={item.title}
          testID={`${testID}-select`}
        />
      )}
      {onOpen ? (
        <Press style={styles.work} onPress={() => onOpen(item)} testID={`${testID}-work`}>
          {summaryOf(item)}
        </Press>
      ) : (
        <View style={styles.work} testID={`${testID}-work`}>
          {summaryOf(item)}
        </View>
      )}
      {managing && (
        <>
          <IconButton
            name="arrow-collapse-up"
            size={20}
            color={colors.quietText}
            onPress={() => {
              // By the second tap another work has come under the finger.
              if (!isQuickTap()) works.arrange(moveRow(rows, index, 0))
            }}
            accessibilityLabel={`${t('label_group_top')} ${item.title}`}
            testID={`${testID}-top`}
          />
          <View style={styles.handle} testID={`${testID}-drag`}>
            <Icon name="menu" size={22} color={colors.quietText} />
          </View>
        </>
      )}
    </View>
  )

  return (
    <ManagedPage
      title={title}
      managed={works}
      save={save}
      action={action}
      foot={<PickFoot managed={works} onAdd={onAdd} />}
      testID={`${testID}-page`}
    >
      {rows.length === 0 ? (
        <EmptyView text={t('rank_empty')} />
      ) : (
        <SortableFlatList
          data={rows}
          itemHeight={ROW_HEIGHT}
          keyExtractor={({ id }) => id}
          nameOf={(work) => work.title}
          keysMove={managing}
          onSortEnd={works.arrange}
          renderItem={renderWork}
          testID={`${testID}-works`}
        />
      )}
    </ManagedPage>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  work: { flex: 1, height: '100%', flexDirection: 'row', alignItems: 'center', gap: 12 },
  cover: { width: 40, height: 57, borderRadius: 4 },
  texts: { flex: 1, gap: 4 },
  author: { ...fonts.body, color: colors.quietText },
  handle: { width: 44, alignItems: 'center' },
}))
