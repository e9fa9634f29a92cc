import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { UserAvatar } from '@/kit/UserAvatar'
import { createStyles } from '@/theme/styles'

interface Props {
  id: string
  avatar: string
  nickname: string
  /** Separates it from the next one. */
  line?: boolean
  /** What can be done about the person, at the end of the row. */
  children?: ReactNode
}

/** A person in a list; the row opens their profile. */
export function UserRow({ id, avatar, nickname, line = false, children }: Props) {
  const styles = useStyles()
  return (
    <View style={[styles.row, line && styles.line]} testID={`user-${id}`}>
      <UserAvatar
        id={id}
        avatar={avatar}
        nickname={nickname}
        size={44}
        style={styles.person}
        nameStyle={styles.name}
      />
      {children}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, marginHorizontal: 16 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.entryLine },
  person: { flex: 1, gap: 12, minHeight: 64 },
  name: fonts.title,
}))
