import { useEffect, useEffectEvent, useState } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { SHEET_MAX_WIDTH } from '@/kit/overlays/sheet'
import { Press } from '@/kit/Press'
import { ShimmerPlaceholder } from '@/kit/ShimmerPlaceholder'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { buildAttributeRows } from './attribute-rows'
import { cleanDescription, isLongSynopsis, SYNOPSIS_COLLAPSED_LINES } from './synopsis'

export type FetchDetail = (item: PreviewWork) => Promise<CatalogueDetail | null>

interface Props {
  item: PreviewWork
  fetchDetail: FetchDetail
  /** Told once for each work, with null when nothing more is known of it. */
  onDetailReady: (detail: CatalogueDetail | null) => void
}

/** What the work's catalogue tells of it. Another work needs another instance. */
export function ItemDetailContent({ item, fetchDetail, onDetailReady }: Props) {
  const styles = useStyles()
  const { colors, dark } = useTheme()
  const t = useText()
  const window = useWindowDimensions()
  /** Undefined while it is on its way. */
  const [detail, setDetail] = useState<CatalogueDetail | null>()
  const [expanded, setExpanded] = useState(false)

  const settle = useEffectEvent((answer: CatalogueDetail | null) => {
    setDetail(answer)
    onDetailReady(answer)
  })
  const ask = useEffectEvent(() => fetchDetail(item))
  useEffect(() => {
    let wanted = true
    ask()
      .catch((error: unknown) => {
        // The sheet then shows what is known of the work already.
        console.warn('[preview]:', error instanceof Error ? error.message : error)
        return null
      })
      .then((answer) => {
        if (wanted) settle(answer)
      })
    return () => {
      wanted = false
    }
  }, [])

  if (detail === undefined) {
    const width = Math.max(200, Math.min(window.width || 360, SHEET_MAX_WIDTH) - 32)
    return (
      <View style={styles.bars} testID="preview-loading">
        {[112, 72].map((height) => (
          <ShimmerPlaceholder
            key={height}
            width={width}
            height={height}
            shimmerColors={dark ? DARK_BARS : LIGHT_BARS}
            shimmerStyle={styles.bar}
          />
        ))}
      </View>
    )
  }

  const rows = buildAttributeRows(item, detail, t)
  const synopsis = cleanDescription(detail, item)
  const long = isLongSynopsis(synopsis)
  if (rows.length === 0 && synopsis === '') {
    return (
      <Text style={styles.empty} testID="preview-empty">
        {t('detail_empty')}
      </Text>
    )
  }
  const toggle = expanded ? t('detail_collapse') : t('detail_expand')
  return (
    <SheetScrollView
      style={{ maxHeight: Math.max(240, Math.round((window.height || 800) * 0.52)) }}
      contentContainerStyle={styles.content}
      showsVerticalScrollIndicator={false}
      testID="preview-detail"
    >
      {rows.length > 0 && (
        <View style={styles.card}>
          {rows.map(({ key, label, value, tabular }, index) => (
            <View
              key={key}
              style={[styles.row, index > 0 && styles.later]}
              testID={`preview-${key}`}
            >
              <Text style={styles.label}>{label}</Text>
              <Text style={[styles.value, tabular && styles.tabular]} numberOfLines={2}>
                {value}
              </Text>
            </View>
          ))}
        </View>
      )}
      {synopsis !== '' && (
        <Text
          style={[styles.synopsis, rows.length > 0 && styles.afterCard]}
          numberOfLines={long && !expanded ? SYNOPSIS_COLLAPSED_LINES : undefined}
          testID="preview-synopsis"
        >
          {synopsis}
        </Text>
      )}
      <View style={styles.foot}>
        <Text style={styles.note}>{t('entry_reference')}</Text>
        {long && (
          <Press
            style={styles.toggle}
            onPress={() => setExpanded(!expanded)}
            hitSlop={8}
            accessibilityLabel={toggle}
            aria-expanded={expanded}
            testID="preview-toggle"
          >
            <Text style={styles.toggleText}>{toggle}</Text>
            <Icon
              name={expanded ? 'chevron-up' : 'chevron-down'}
              size={16}
              color={colors.brandText}
            />
          </Press>
        )}
      </View>
    </SheetScrollView>
  )
}

const LIGHT_BARS = ['#F0F1F3', '#E2E4E8', '#F0F1F3']
const DARK_BARS = ['#303034', '#3B3B40', '#303034']

const useStyles = createStyles(({ colors, fonts }) => ({
  bars: { gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  bar: { borderRadius: 14 },
  empty: { ...fonts.subtitle, marginVertical: 28, textAlign: 'center', color: colors.quietText },
  content: { paddingHorizontal: 16 },
  card: { paddingHorizontal: 14, borderRadius: 14, backgroundColor: colors.entryInner },
  row: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: 16,
    paddingVertical: 11,
  },
  later: { borderTopWidth: 1, borderTopColor: colors.entryLine },
  label: { ...fonts.subtitle, flexShrink: 0, color: colors.quietText },
  value: { ...fonts.subtitle, flex: 1, textAlign: 'right' },
  tabular: { fontVariant: ['tabular-nums'] },
  synopsis: {
    ...fonts.title,
    lineHeight: Math.round((fonts.title.fontSize ?? 15) * 1.6),
    textAlign: 'justify',
  },
  afterCard: { marginTop: 16 },
  foot: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  note: { ...fonts.body, flexShrink: 1, color: colors.quietText },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 2, minHeight: 28 },
  toggleText: { ...fonts.subtitle, color: colors.brandText },
}))
