/*
 * Offers the types of work as a group of radio rows, in the order of COMMON.TABS. The sheet holds
 * no choice of its own: a press hands the type to choose, and the check mark follows value.
 */
import { COMMON } from '@/constants/common'
import { builtKey, useText } from '@/i18n/i18n'
import { groupRow } from '@/kit/frames'
import { Icon } from '@/kit/icons/Icon'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { Press } from '@/kit/Press'
import { SettingGroup } from '@/kit/SettingGroup'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { TypeKey } from '@/types/item'
import { getIconByMode, getModeByKey } from '@/utils/item-types'
import { EntrySheet, type SheetFrame } from './EntrySheet'

interface Props extends SheetFrame {
  value: TypeKey
  choose: (type: TypeKey) => void
}

/**
 * A press does not close the sheet here; that is up to whoever supplies choose. Pressing the type
 * that is already chosen calls it as well, so choose must cope with an unchanged type.
 */
export function TypeSheet({ value, choose, ...frame }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <EntrySheet {...frame} title={t('entry_category')}>
      <SheetScrollView
        contentContainerStyle={styles.body}
        role="radiogroup"
        accessibilityLabel={t('entry_category')}
      >
        <SettingGroup note={t('entry_type_hint')}>
          {COMMON.TABS.map((type) => (
            <Press
              key={type}
              style={styles.row}
              onPress={() => choose(type)}
              accessibilityRole="radio"
              aria-checked={type === value}
              testID={`entry-type-${type}`}
            >
              <Icon name={getIconByMode(getModeByKey(type))} size={22} />
              <Text style={styles.name}>{t(builtKey(`tab_${type}`))}</Text>
              {type === value && <Icon name="check" size={20} color={colors.brandText} />}
            </Press>
          ))}
        </SettingGroup>
      </SheetScrollView>
    </EntrySheet>
  )
}

/**
 * The background comes after groupRow, so it wins over one that the shared row style might bring
 * along.
 */
const useStyles = createStyles(({ colors }) => ({
  body: { paddingHorizontal: 16 },
  row: {
    ...groupRow,
    backgroundColor: colors.entryInner,
  },
  name: { flex: 1 },
}))
