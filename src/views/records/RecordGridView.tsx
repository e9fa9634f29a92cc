import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { View } from 'react-native'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { EntryList, type RecordViewProps } from './EntryList'
import { gridEntries } from './entries'
import { GridTile } from './GridTile'
import { gridOf } from './grid'
import { resolveProgress } from './progress'
import { resolveChannelList } from './record-channels'
import { SectionHeader } from './SectionHeader'
import { useUserChannels } from './useUserChannels'

/** The record as covers, three or four in a line. */
export function RecordGridView({ sections, hideSectionHeader = false, ...list }: RecordViewProps) {
  const styles = useStyles()
  const { viewMode, tagMode = 1, channelMode = 1, progressBarMode } = useAtomValue(userSettingAtom)
  const channels = useUserChannels()
  const { columns, width, height } = gridOf(viewMode, useAppSize().width)
  const entries = useMemo(
    () => gridEntries(sections, columns, hideSectionHeader),
    [sections, columns, hideSectionHeader],
  )
  return (
    <EntryList
      {...list}
      entries={entries}
      renderEntry={(entry) =>
        entry.kind === 'header' ? (
          <SectionHeader title={entry.title} />
        ) : (
          <View style={styles.row}>
            {Array.from({ length: columns }, (_, column) => {
              const item = entry.tiles[column]
              // Empty places keep the covers of a short line under those above.
              if (!item) return <View key={column} style={{ width }} />
              return (
                <GridTile
                  key={column}
                  item={item}
                  width={width}
                  height={height}
                  largeTitle={columns === 3}
                  hasLabels={tagMode === 1}
                  channels={channelMode === 1 ? resolveChannelList(item, channels) : []}
                  progress={resolveProgress(item, progressBarMode)}
                />
              )
            })}
          </View>
        )
      }
    />
  )
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: 6 },
}))
