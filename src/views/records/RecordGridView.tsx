/*
 * Lays the record out as lines of covers. The view mode and the window's width give the columns
 * and the cover size, gridEntries cuts each section into lines of that many works, and EntryList
 * renders these lines and the headers between them.
 */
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
import { SectionHeader } from './SectionHeader'
import { useRecordProps } from './useRecordProps'

/** The record as covers, three or four in a line. */
export function RecordGridView({ sections, hideSectionHeader = false, ...list }: RecordViewProps) {
  const styles = useStyles()
  const { viewMode } = useAtomValue(userSettingAtom)
  const propsOf = useRecordProps()
  // Columns are the view mode plus one: mode 2 gives three covers in a line, each 1.3 times as
  // large as the four of mode 3.
  const { columns, width, height } = gridOf(viewMode, useAppSize().width)
  // The lines are cut to the number of columns, so they must be built anew when it changes.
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
              // This is undefined past the end of a short line. Eight works in three columns leave
              // two in the last line, which space-between would push to the two edges without the
              // empty view.
              const item = entry.tiles[column]
              // Empty places keep the covers of a short line under those above.
              if (!item) return <View key={column} style={{ width }} />
              // The key is the place and not the work, so a tile stays mounted when its line is
              // given other works, and state inside it would carry over.
              return (
                <GridTile
                  key={column}
                  {...propsOf(item)}
                  width={width}
                  height={height}
                  largeTitle={columns === 3}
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
