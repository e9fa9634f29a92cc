/*
 * Shows either a single ticket, found by its id, or the tickets that belong to one record, each
 * with its creation time and a row of actions. Nothing is drawn under the header until the query
 * has answered; then comes a hint for an empty result or the list. Deleting goes through a
 * confirmation to the database, while editing hands the ticket's id to the form screen.
 */
import { useNavigation } from '@react-navigation/native'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { type Translate, useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { IconButton } from '@/kit/IconButton'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { useParams } from '@/kit/useParams'
import { createStyles } from '@/theme/styles'
import type { Ticket } from '@/types/record'
import { DateFormatter } from '@/utils/dates'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { useTickets } from '@/views/useTickets'
import { TicketStub } from './TicketStub'

/** One ticket, or all those of a record, with what can be done with them. */
export function TicketViewScreen() {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation()
  const { bottom } = useSafeAreaInsets()
  // With both given, the ticket id decides the query, and the record id still serves the add
  // button.
  const { id, itemId = '' } = useParams('TicketView')
  // The text after the query names what is asked for, and follows the same precedence as the
  // query: the ticket id first, then the record id.
  const tickets = useTickets(
    (query) => (id ? query.where('id', '=', id) : query.where('user_item_id', '=', itemId)),
    id ?? itemId,
  )
  // A new ticket is made for a record, so the form opens only if its id came with the route.
  // Opened by ticket id alone, the screen shows a message instead.
  const add = () => {
    if (itemId) navigation.navigate('TicketEdit', { itemId })
    else showMsg('请先添加记录')
  }
  return (
    <Screen
      title={t('person_ticket')}
      rightComponent={
        <IconButton
          name="plus"
          size={28}
          onPress={add}
          accessibilityLabel={t('ticket_add')}
          testID="ticket-add"
        />
      }
      ground="soft"
      testID="ticket-view"
    >
      {tickets?.length === 0 && (
        <View style={styles.nothing}>
          <Text style={styles.hint}>请先添加</Text>
        </View>
      )}
      {tickets && tickets.length > 0 && (
        <RowList
          data={tickets}
          keyExtractor={(ticket) => ticket.id}
          renderItem={({ item }) => <Entry ticket={item} />}
          contentContainerStyle={{ paddingBottom: bottom + 40 }}
          testID="ticket-view-list"
        />
      )}
    </Screen>
  )
}

/**
 * The key does three jobs: it is the React key, the end of the testID and the translation key of
 * the label. A new action therefore needs a text under the same name.
 */
interface Action {
  key: 'save' | 'share' | 'edit' | 'delete'
  icon: IconName
  run: () => void
}

const notYet = () => showMsg('开发中')

/**
 * The stub gets no press handler here, since this screen is already where a tap on it would lead.
 */
function Entry({ ticket }: { ticket: Ticket }) {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation()
  const remove = useRemove(t)
  const actions: Action[] = [
    { key: 'save', icon: 'download', run: notYet },
    { key: 'share', icon: 'wechat', run: notYet },
    {
      key: 'edit',
      icon: 'file-document-edit',
      // Passes only the id; the form screen reads the ticket from the database again.
      run: () => navigation.navigate('TicketEdit', { id: ticket.id }),
    },
    { key: 'delete', icon: 'delete', run: () => remove(ticket.id) },
  ]
  return (
    <View style={styles.entry}>
      <Text style={styles.created}>
        {t('record_progress_start')} {DateFormatter(ticket.createdAt, 'YYYY-MM-DD HH:mm')}
      </Text>
      <TicketStub ticket={ticket} />
      <View style={styles.actions}>
        {actions.map(({ key, icon, run }) => (
          <Press key={key} style={styles.action} onPress={run} testID={`stub-${key}`}>
            <View style={styles.tile}>
              <Icon name={icon} size={24} color="#fff" />
            </View>
            <Text style={styles.name} numberOfLines={1}>
              {t(key)}
            </Text>
          </Press>
        ))}
      </View>
    </View>
  )
}

/** Asks, and then deletes the ticket. */
function useRemove(t: Translate): (id: string) => void {
  // The database is taken when the hook runs, because the returned function is called from a
  // press, where hooks are not allowed.
  const database = useDatabase()
  const remove = async (id: string) => {
    try {
      // Looked up after the confirmation, not when the dialog opens. If the row has gone in
      // between, the lookup fails and is reported like a failed deletion.
      const ticket = await database.get('tickets').find(id)
      await ticket.delete()
      showMsg(t('delete_success'))
    } catch (error) {
      tellFailure('ticket', error, 'delete_failed')
    }
  }
  // Only shows the dialog and returns at once. The promise of the deletion can be dropped, as its
  // errors are caught inside.
  return (id) => Alert.show({ title: t('record_delete_confirm'), onConfirm: () => void remove(id) })
}

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  nothing: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  hint: { color: colors.quietText },
  entry: { gap: 12, paddingTop: 8, paddingBottom: 10 },
  created: { ...fonts.body, color: colors.quietText, textAlign: 'center' },
  actions: { flexDirection: 'row', justifyContent: 'space-evenly' },
  action: { width: 72, alignItems: 'center', gap: 6 },
  tile: {
    width: 50,
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: dark ? '#444' : '#666',
  },
  name: { ...fonts.body, color: colors.quietText },
}))
