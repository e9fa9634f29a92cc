/*
 * Sets a titled page in fixed colours: title and subtitle share a column beside the brand, and the
 * children follow beneath. Paper goes around it all, so that whatever the children take from the
 * theme is the light one's and suits the pale ground.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { Brand } from './Brand'
import { createCardStyles } from './card-styles'
import { SONGTI, SONGTI_BOLD } from './faces'
import { Paper } from './Paper'

/**
 * JOURNAL_TITLE reads the ink while the module loads, so these must be declared above it.
 */
export const JOURNAL = {
  paper: '#F3EFE7',
  ink: '#272A28',
  muted: '#676C68',
  faint: '#989B96',
  rule: '#B9B8B2',
  track: '#DDDCD7',
}

/** Of a page's title, which is in the font of who worded it; in design units. */
export const JOURNAL_TITLE = {
  fontSize: 39,
  lineHeight: 50,
  letterSpacing: 1.6,
  color: JOURNAL.ink,
}

interface JournalPageProps {
  /**
   * A node that gets no style here: the caller has to bring size, colour and font with it.
   */
  title: ReactNode
  subtitle: string
  children: ReactNode
}

/** A quiet page of a journal. */
export function JournalPage({ title, subtitle, children }: JournalPageProps) {
  const styles = useStyles()
  return (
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
}

/**
 * The heading's flex makes a long title wrap instead of pushing the brand off the page.
 */
const useStyles = createCardStyles(() => ({
  page: {
    overflow: 'hidden',
    paddingTop: 38,
    paddingHorizontal: 29,
    paddingBottom: 16,
    backgroundColor: JOURNAL.paper,
  },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginBottom: 16 },
  heading: { flex: 1, gap: 4 },
  subtitle: {
    fontFamily: SONGTI,
    fontSize: 13,
    lineHeight: 20,
    fontVariant: ['tabular-nums'],
    color: JOURNAL.muted,
  },
  brand: { marginTop: 7 },
  name: { fontFamily: SONGTI_BOLD, fontSize: 16, lineHeight: 21, color: JOURNAL.ink },
  latinName: { lineHeight: 10, letterSpacing: 1.4, color: JOURNAL.muted },
}))
