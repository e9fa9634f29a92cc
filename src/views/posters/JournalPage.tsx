import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Text } from '@/kit/Text'
import { Brand } from './Brand'
import { SONGTI, SONGTI_BOLD } from './faces'
import { Paper } from './Paper'
import { px, pxRaw } from './units'

export const JOURNAL = {
  paper: '#F3EFE7',
  ink: '#272A28',
  muted: '#676C68',
  faint: '#989B96',
  rule: '#B9B8B2',
  track: '#DDDCD7',
}

/** Of a page's title, which is in the font of who worded it. */
export const JOURNAL_TITLE = {
  fontSize: px(39),
  lineHeight: px(50),
  letterSpacing: pxRaw(1.6),
  color: JOURNAL.ink,
}

interface JournalPageProps {
  title: ReactNode
  subtitle: string
  children: ReactNode
}

/** A quiet page of a journal. */
export const JournalPage = ({ title, subtitle, children }: JournalPageProps) => (
  <Paper>
    <View style={styles.page}>
      <View style={styles.header}>
        <View style={styles.heading}>
          {title}
          <Text style={styles.subtitle}>{subtitle}</Text>
        </View>
        <Brand style={styles.brand} nameStyle={styles.name} latinStyle={styles.latinName} />
      </View>
      {children}
    </View>
  </Paper>
)

const styles = StyleSheet.create({
  page: {
    overflow: 'hidden',
    paddingTop: px(38),
    paddingHorizontal: px(29),
    paddingBottom: px(16),
    backgroundColor: JOURNAL.paper,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: px(12),
    marginBottom: px(16),
  },
  heading: { flex: 1, gap: px(4) },
  subtitle: {
    fontFamily: SONGTI,
    fontSize: px(13),
    lineHeight: px(20),
    fontVariant: ['tabular-nums'],
    color: JOURNAL.muted,
  },
  brand: { marginTop: px(7) },
  name: { fontFamily: SONGTI_BOLD, fontSize: px(16), lineHeight: px(21), color: JOURNAL.ink },
  latinName: { lineHeight: px(10), letterSpacing: pxRaw(1.4), color: JOURNAL.muted },
})
