/*
 * Lets the user follow the device's time zone or fix one of their own. Zones load for the current
 * language, are merged into groups and then filtered by the search text; the groups fill the list,
 * while two radio rows above it show the present choice. A press on any of these rows runs through
 * one function, which updates the local selection, the shared atom and the stored setting. A null
 * in the atom means that the system is followed.
 */
import { useAtom } from 'jotai'
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useLanguage, useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { Screen } from '@/kit/Screen'
import { SearchBar } from '@/kit/SearchBar'
import { SettingGroup } from '@/kit/SettingGroup'
import { Text } from '@/kit/Text'
import { recordTimeZoneAtom } from '@/state/time-zone'
import { createStyles } from '@/theme/styles'
import {
  getZoneList,
  getZoneName,
  groupZones,
  saveRecordTimeZone,
  systemTimeZone,
  type ZoneEntry,
  type ZoneGroup,
} from '@/utils/time-zones'
import { ZoneRow } from './ZoneRow'
import { searchZones, zonePlaces, zoneTitle } from './zones'

/** Another choice gives a group another head, but its rows stay where they are. */
const keyOf = ({ ids }: ZoneGroup): string => [...ids].sort()[0]

/**
 * Empty until the list has loaded, and it stays so if the first load fails; the screen must be
 * able to draw without zones. When the language changes, the former list stands until the new one
 * has come.
 */
function useZones(): readonly ZoneEntry[] {
  const language = useLanguage()
  const [zones, setZones] = useState<readonly ZoneEntry[]>([])
  useEffect(() => {
    let current = true
    getZoneList(language).then(
      (list) => {
        if (current) setZones(list)
      },
      (error: unknown) => console.warn('[time zone]:', error),
    )
    // Without this, a slow answer for the former language could overwrite the list of the present
    // one.
    return () => {
      current = false
    }
  }, [language])
  return zones
}

/** The zone in which records count. The device keeps it, and the app's clock follows with the next start. */
export function TimeZoneSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const language = useLanguage()
  const { bottom } = useSafeAreaInsets()
  const [zone, setZone] = useAtom(recordTimeZoneAtom)
  // Kept apart from the atom: following the system sets the atom to null but leaves the selection,
  // so the second radio row can bring the last picked zone back.
  const [selection, setSelection] = useState(zone ?? systemTimeZone)
  const [search, setSearch] = useState('')
  const groups = groupZones(useZones(), [selection, systemTimeZone])
  const found = searchZones(groups, search)
  // Looked up in all groups and not in the found ones, so a search that hides the chosen zone does
  // not change the subtitle above. Before the zones have loaded there is no match, and the
  // subtitle falls back to the bare zone name.
  const chosen = groups.find(({ ids }) => ids.includes(selection))

  // Null follows the system. The atom changes at once and the saving runs behind it, so the check
  // mark does not wait for the storage.
  const choose = (id: string | null) => {
    if (id !== null) setSelection(id)
    setZone(id)
    saveRecordTimeZone(id).catch((error: unknown) => tellFailure('time zone', error, 'save_failed'))
  }

  // An element and not a component defined here: a new function with each render would be a new
  // type to React, which would mount the search field anew and take its focus at each letter.
  const head = (
    <View style={styles.head}>
      <View style={styles.choice}>
        <Text style={styles.hint}>{t('time_zone_hint')}</Text>
        <SettingGroup>
          <ZoneRow
            title={t('time_zone_follow_system')}
            subtitle={systemTimeZone}
            checked={zone === null}
            onPress={() => choose(null)}
            testID="zone-system"
          />
          <ZoneRow
            title={t('time_zone_chosen')}
            subtitle={
              chosen
                ? `${zoneTitle(chosen)} · ${chosen.offsetText}`
                : getZoneName(selection, language)
            }
            checked={zone !== null}
            onPress={() => choose(selection)}
            testID="zone-chosen"
          />
        </SettingGroup>
      </View>
      <SearchBar
        placeholder={t('time_zone_search')}
        onChangeText={setSearch}
        containerStyle={styles.search}
        testID="zone-search"
      />
    </View>
  )
  // Position decides the corners: with three rows found, index 0 is rounded above and index 2
  // below, and a single row gets both. As the last index depends on the count, the list takes
  // found.length as extraData; otherwise a row that stays in place could keep its old corners.
  const renderZone = ({ item, index }: { item: ZoneGroup; index: number }) => (
    <View
      style={[
        styles.zone,
        index === 0 ? styles.first : styles.line,
        index === found.length - 1 && styles.last,
      ]}
    >
      <ZoneRow
        title={zoneTitle(item)}
        subtitle={zonePlaces(item)}
        onPress={() => choose(item.id)}
        testID="zone"
      />
    </View>
  )
  return (
    <Screen title={t('setting_view_time_zone')} ground="soft" testID="time-zone-setting">
      <RowList
        data={found}
        renderItem={renderZone}
        keyExtractor={keyOf}
        ListHeaderComponent={head}
        ListEmptyComponent={search.trim() ? <EmptyView text={t('time_zone_none_found')} /> : null}
        // A search would carry its field off with the rows.
        maintainVisibleContentPosition={{ disabled: true }}
        extraData={found.length}
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ paddingBottom: bottom + 24 }}
        testID="zone-list"
      />
    </Screen>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  head: { gap: 24, paddingTop: 8, paddingBottom: 24 },
  choice: { gap: 8 },
  hint: { ...fonts.body, color: colors.quietText, paddingHorizontal: 16 },
  search: { height: 48, borderRadius: 14, borderColor: colors.card, backgroundColor: colors.card },
  zone: { overflow: 'hidden', backgroundColor: colors.card },
  first: { borderTopLeftRadius: 14, borderTopRightRadius: 14 },
  last: { borderBottomLeftRadius: 14, borderBottomRightRadius: 14 },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.entryLine },
}))
