import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { FactLabel } from './DetailFactViews'
import { isLongSynopsis } from './detail-facts'
import { detailFont } from './fonts'

const FIRST_LINES = 5

/** What the work is about; a long text can be expanded. */
export function Synopsis({ text }: { text: string }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const [expanded, setExpanded] = useState(false)
  const long = isLongSynopsis(text)
  return (
    <View style={styles.block}>
      <FactLabel heading>{t('synopsis')}</FactLabel>
      <Text
        style={styles.text}
        numberOfLines={long && !expanded ? FIRST_LINES : undefined}
        testID="detail-synopsis"
      >
        {text}
      </Text>
      {long && (
        <Press
          style={styles.toggle}
          onPress={() => setExpanded(!expanded)}
          aria-expanded={expanded}
          hitSlop={TOGGLE_SLOP}
          testID="detail-expand"
        >
          <Text style={styles.toggleText}>{t(expanded ? 'detail_collapse' : 'detail_expand')}</Text>
          <Icon
            name={expanded ? 'chevron-up' : 'chevron-down'}
            size={18}
            color={colors.brandText}
          />
        </Press>
      )}
    </View>
  )
}

const TOGGLE_SLOP = { top: 8, bottom: 8, left: 12, right: 12 }

const useStyles = createStyles(({ colors, fonts }) => {
  const font = detailFont(fonts.title)
  return {
    block: { gap: 8 },
    text: { ...font, lineHeight: Math.round(Number(font.fontSize) * 1.68), textAlign: 'justify' },
    toggle: { flexDirection: 'row', alignItems: 'center', alignSelf: 'center', height: 28 },
    toggleText: { ...detailFont(fonts.subtitle), color: colors.brandText },
  }
})
