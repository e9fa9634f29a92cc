import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { TouchContext } from '@/state/hand-over'
import { navigation } from '@/utils/navigation'
import type { RowProgress } from './progress'
import { showRecordActionSheet, type UpdateRecord } from './quick-sheet'
import type { ChannelEntry } from './record-channels'
import type { RecordItem } from './record-item'

export interface RecordRowProps {
  item: RecordItem
  hasLabels?: boolean
  channels?: readonly ChannelEntry[]
  /** In the place of opening the record's page. */
  onItemClick?: (item: RecordItem) => void
  /** Writes what the sheet of a long press chose; without it there is no sheet. */
  updateRecord?: UpdateRecord
  progress?: RowProgress | null
  /** "full" fills the line and leaves the numbers out. */
  progressWidth?: 'fixed' | 'full'
  /** The colour behind the row. */
  fadeBackground?: string
}

export const openRecord = ({ id }: RecordItem): void =>
  navigation.navigate('UserItem', { item: id })

interface Props extends Pick<RecordRowProps, 'item' | 'onItemClick' | 'updateRecord'> {
  style: StyleProp<ViewStyle>
  testID: string
  children: ReactNode
}

/** What every row does under a finger. */
export function RowFrame({ item, onItemClick = openRecord, updateRecord, ...props }: Props) {
  const t = useText()
  return (
    <Press
      {...props}
      onPress={() => {
        if (!TouchContext.current) onItemClick(item)
      }}
      onLongPress={updateRecord && (() => showRecordActionSheet(item, updateRecord, t))}
    />
  )
}
