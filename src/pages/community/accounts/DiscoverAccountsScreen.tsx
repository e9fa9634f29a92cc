/*
 * Lists the platform accounts as cards, each with a follow button, and opens an account when the
 * rest of its card is pressed. useAccounts supplies the records, the loading state and the
 * function to load again. The loading state is checked before the list is drawn, so the offer to
 * load again appears only when loading is over and the list is empty.
 */
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Loading } from '@/kit/Loading'
import { LoadAgain } from '@/kit/lists/LoadAgain'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { PlatformAccountRecord } from '@/types/platform'
import { navigation } from '@/utils/navigation'
import { FollowButton } from './FollowButton'
import { PlatformAvatar } from './PlatformAvatar'
import { useAccounts } from './useAccounts'

/** All platform accounts, to follow and to leave. */
export function DiscoverAccountsScreen() {
  const t = useText()
  // Added to the padding at the end of the list, so that the last card can be scrolled clear of
  // the system bar.
  const { bottom } = useSafeAreaInsets()
  const { accounts, loading, load } = useAccounts(true)
  return (
    <Screen title={t('platform_manage')} ground="cards" testID="accounts">
      {loading ? (
        <Loading />
      ) : (
        <RowList
          data={accounts}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <AccountCard account={item} />}
          ListEmptyComponent={<LoadAgain load={load} />}
          contentContainerStyle={{ paddingTop: 10, paddingBottom: bottom + 24 }}
          testID="account-list"
        />
      )}
    </Screen>
  )
}

/**
 * The pressable part and FollowButton are siblings, not nested, so a tap on the button does not
 * open the account as well.
 */
function AccountCard({ account }: { account: PlatformAccountRecord }) {
  const styles = useStyles()
  // Only the id goes along with the navigation, not the record. An empty bio is left out
  // altogether, as an empty text would still take up a line and the gap above it.
  const { id, name, bio } = account
  return (
    <View style={styles.card} testID={`account-${id}`}>
      <Press
        style={styles.account}
        onPress={() => navigation.navigate('PlatformAccount', { id })}
        testID={`account-${id}-open`}
      >
        <PlatformAvatar name={name} />
        <View style={styles.texts}>
          <Text style={styles.name} numberOfLines={1}>
            {name}
          </Text>
          {bio !== '' && (
            <Text style={styles.bio} numberOfLines={3}>
              {bio}
            </Text>
          )}
        </View>
      </Press>
      <FollowButton account={account} />
    </View>
  )
}

/**
 * Both account and texts need flex: 1: they take the width that the button leaves, so a long name
 * or bio is cut or wrapped instead of pushing the button out of the card.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginBottom: 10,
    padding: 14,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
  account: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 4 },
  name: { ...fonts.title, fontWeight: '600' },
  bio: { ...fonts.body, color: colors.quietText },
}))
