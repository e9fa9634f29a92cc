import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { navigation } from '@/utils/navigation'
import { ItemSummary } from '@/views/ItemSummary'

interface Props {
  item: Partial<UserItem> | null
  /** The film of a stored ticket stays. */
  disabled?: boolean
}

/** The plain form of a ticket whose record is gone has an empty one. */
const isRecord = (item: Partial<UserItem> | null): item is UserItem => Boolean(item?.id)

/** The film of the ticket, or the way to choose one. */
export function TicketItem({ item, disabled = false }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const film = isRecord(item) ? (
    <View style={styles.film}>
      <ItemSummary item={item} />
    </View>
  ) : (
    <Text style={styles.none}># {t('feed_input_item_placeholder')}</Text>
  )
  if (disabled) {
    return (
      <View style={styles.row} testID="ticket-film">
        {film}
      </View>
    )
  }
  return (
    <Press
      style={styles.row}
      onPress={() => navigation.navigate('SearchLocal', { originRoute: 'TicketEdit' })}
      testID="ticket-film"
    >
      {film}
      <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
    </Press>
  )
}

const useStyles = createStyles(({ colors }) => ({
  row: { flex: 1, minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 4 },
  film: { flex: 1, paddingVertical: 10 },
  none: { flex: 1, paddingVertical: 8, color: colors.quietText },
}))
