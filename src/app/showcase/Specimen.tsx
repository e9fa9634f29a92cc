import type { ReactNode } from 'react'
import { ScrollView, View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface SpecimenProps {
  /** The names of the components. */
  name: string
  /** What they are for. */
  about: string
  /** "edge" leaves no room around the content, "bare" not even a card behind it. */
  ground?: 'card' | 'edge' | 'bare'
  children: ReactNode
}

/** One piece of the kit on a card, in its states. */
export function Specimen({ name, about, ground = 'card', children }: SpecimenProps) {
  const styles = useStyles()
  return (
    <View style={styles.specimen}>
      <View style={styles.head}>
        <Text style={styles.name} accessibilityRole="header">
          {name}
        </Text>
        <Text style={styles.small}>{about}</Text>
      </View>
      <View style={ground !== 'bare' && [styles.card, ground === 'card' && styles.inset]}>
        {children}
      </View>
    </View>
  )
}

/** States side by side, as many as fit. */
export function Row({ children }: { children: ReactNode }) {
  return <View style={useStyles().row}>{children}</View>
}

/** Says below a state which one it is. */
export function State({ name, children }: { name: string; children: ReactNode }) {
  const styles = useStyles()
  return (
    <View style={styles.state}>
      {children}
      <Text style={styles.small}>{name}</Text>
    </View>
  )
}

/** The specimens of one chapter. */
export function Chapter({ children }: { children: ReactNode }) {
  const styles = useStyles()
  return (
    <ScrollView contentContainerStyle={styles.chapter} keyboardShouldPersistTaps="handled">
      {children}
    </ScrollView>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  chapter: {
    width: '100%',
    maxWidth: 680,
    alignSelf: 'center',
    gap: 28,
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 48,
  },
  specimen: { gap: 10 },
  head: { gap: 2, paddingHorizontal: 4 },
  name: { ...fonts.title, fontWeight: '600' },
  small: { ...fonts.body, color: colors.quietText },
  card: { borderRadius: 14, overflow: 'hidden', backgroundColor: colors.entryPanel },
  inset: { padding: 16, gap: 16 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 16 },
  state: { alignItems: 'center', gap: 6 },
}))
