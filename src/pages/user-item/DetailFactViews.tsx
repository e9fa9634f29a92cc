import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { type DetailFacts, type Fact, pairCrewCells } from './detail-facts'
import { detailFont } from './fonts'

/** Names what stands under it. */
export function FactLabel({ heading, children }: { heading?: boolean; children: ReactNode }) {
  const styles = useStyles()
  return (
    <Text style={styles.label} numberOfLines={1} accessibilityRole={heading ? 'header' : undefined}>
      {children}
    </Text>
  )
}

/** The one or two facts that tell the work's size and age. */
export function SpecBar({ specs }: { specs: readonly Fact[] }) {
  const styles = useStyles()
  return (
    <View style={styles.bar} testID="detail-specs">
      {specs.map(({ key, label, value, unit }, index) => (
        <View key={key} style={[styles.spec, index > 0 && styles.next]}>
          <FactLabel>{label}</FactLabel>
          <Text style={styles.value} numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.82}>
            {value}
            {unit && <Text style={styles.unit}>{` ${unit}`}</Text>}
          </Text>
        </View>
      ))}
    </View>
  )
}

export function CrewGrid({ crew }: { crew: readonly Fact[] }) {
  const styles = useStyles()
  return (
    <View style={styles.grid} testID="detail-crew">
      {pairCrewCells(crew).map((row) => (
        <View key={row[0]?.key} style={styles.row}>
          {row.map(({ key, label, value }) => (
            <View key={key} style={styles.cell}>
              <FactLabel>{label}</FactLabel>
              <Text style={styles.text}>{value}</Text>
            </View>
          ))}
        </View>
      ))}
    </View>
  )
}

export function CastChips({ title, names }: DetailFacts['cast']) {
  const styles = useStyles()
  return (
    <View style={styles.block} testID="detail-cast">
      <FactLabel heading>{title}</FactLabel>
      <View style={styles.chips}>
        {names.map((name) => (
          <View key={name} style={styles.chip}>
            <Text style={styles.name}>{name}</Text>
          </View>
        ))}
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  label: { ...detailFont(fonts.body), color: colors.quietText },
  bar: {
    flexDirection: 'row',
    paddingVertical: 14,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
  },
  spec: { flex: 1, gap: 4, paddingHorizontal: 16 },
  next: { borderLeftWidth: 1, borderLeftColor: colors.entryLine },
  value: { ...detailFont(fonts.title), fontWeight: '600', fontVariant: ['tabular-nums'] },
  unit: { ...detailFont(fonts.body), fontWeight: '400', color: colors.quietText },
  grid: { gap: 16 },
  row: { flexDirection: 'row', gap: 16 },
  cell: { flex: 1, gap: 4 },
  text: detailFont(fonts.title),
  block: { gap: 10 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    maxWidth: '100%',
    paddingHorizontal: 12,
    paddingVertical: 7,
    borderRadius: 17,
    backgroundColor: colors.entryInner,
  },
  name: detailFont(fonts.subtitle),
}))
