import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import type { SharedValue } from 'react-native-reanimated'
import { Text } from '@/kit/Text'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { Label } from '@/views/notes/Label'
import { NoteHtml } from '@/views/notes/NoteHtml'
import type { ShownNote, ShownWork } from './shown-note'
import { WorkHeader } from './WorkHeader'

interface Props {
  note: ShownNote
  work: ShownWork
  offset: SharedValue<number>
  onWorkHeight: (height: number) => void
  /** What follows the note. */
  children: ReactNode
}

/** The note itself, under its work. */
export function NoteHead({ note, work, offset, onWorkHeight, children }: Props) {
  const styles = useStyles()
  const { uid, nickname } = useAtomValue(userInfoAtom)
  const isByUser = note.owner === uid
  const facts = [
    note.nickname || (isByUser && nickname),
    note.time > 0 && DateFormatter(note.time, 'YYYY-MM-DD HH:mm'),
  ]
  return (
    <>
      <View onLayout={({ nativeEvent }) => onWorkHeight(nativeEvent.layout.height)}>
        <WorkHeader work={work} offset={offset} />
      </View>
      <View style={styles.sheet}>
        <View style={styles.body}>
          <NoteHtml content={note.contentJSON} text={note.content} withoutPictures={!isByUser} />
        </View>
        {note.feedType === 0 && <Label label={note.labelInfo} />}
        <Text style={styles.facts} testID="note-page-facts">
          {facts.filter(Boolean).join(' · ')}
        </Text>
        {children}
      </View>
    </>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  sheet: {
    gap: 12,
    paddingTop: 20,
    paddingHorizontal: 16,
    borderTopLeftRadius: 18,
    borderTopRightRadius: 18,
    backgroundColor: colors.pageBackground,
  },
  body: { minHeight: 100 },
  facts: { ...fonts.body, color: colors.quietText, textAlign: 'right' },
}))
