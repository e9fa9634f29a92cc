/*
 * Draws the settings group through which the record leaves the app: as a CSV file, as a calendar
 * address to copy, and as printed notes. Both exports go through `alone`, build their result first
 * and then hand it to the platform, and what they throw ends in `report`. The time under the CSV
 * row is read from the files themselves rather than remembered, so it is looked up on mounting and
 * again after an export.
 */
import { useAtomValue } from 'jotai'
import { useCallback, useEffect, useState } from 'react'
import { View } from 'react-native'
import { CALENDAR_URL } from '@/constants/settings'
import { type TextKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'

import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { useTimeAgo } from '@/kit/TimeAgo'
import { useAlone } from '@/kit/useAlone'
import { copyText } from '@/platform/clipboard'
import { handOverFile, handOverPdf } from '@/platform/hand-over-file'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import { ActionSheet } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { calendarAddress } from './calendar-address'
import { exportCsv, findLatestExport } from './csv'
import { exportFeed } from './notes'

const CSV = { mimeType: 'text/csv', UTI: 'public.comma-separated-values-text' }

const PERIODS: readonly { months: number; label: TextKey }[] = [
  { months: 1, label: 'export_feed_1m' },
  { months: 3, label: 'export_feed_3m' },
  { months: 6, label: 'export_feed_6m' },
  { months: 12, label: 'export_feed_1y' },
]

/** The share sheet and the print dialog stay open for as long as the user likes. */
const LONGEST_MS = 60 * 60_000

/** What takes the record out of the app. */
export function ExportGroup() {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()
  const { uid, username } = useAtomValue(userInfoAtom)
  const { colors } = useTheme()
  const { alone } = useAlone()
  const [lastExport, setLastExport] = useState<number>()
  const exportedAgo = useTimeAgo(lastExport)

  // The empty dependency list keeps this function the same across renders; otherwise the effect
  // below would run again after each one. When no export is found, undefined is set and the row
  // goes without a subtitle.
  const checkLocalFile = useCallback(
    async () => setLastExport((await findLatestExport())?.modificationTime),
    [],
  )
  useEffect(() => {
    checkLocalFile().catch((error: unknown) => console.warn('[last export]:', error))
  }, [checkLocalFile])

  const report = (error: unknown) => {
    console.warn('[export]:', error)
    showMsg(t('export_error'))
  }
  const onExportCsv = async () => {
    try {
      const path = await exportCsv(database, uid)
      // The file is complete from here on, so the time is refreshed before the hand-over, whose
      // failure doesn't undo the export.
      await checkLocalFile()
      // Failure can also come as a false answer instead of an exception. `report` isn't reached
      // then, so the message is shown here.
      if (!(await handOverFile(path, CSV))) showMsg(t('export_error'))
    } catch (error) {
      report(error)
    }
  }
  const printNotes = async (months: number, label: string) => {
    try {
      // Null means the period holds no notes. That is no failure, so it gets a message of its own
      // and nothing is handed over.
      const page = await exportFeed(database, uid, months, label)
      if (page === null) showMsg(t('person_feed_empty'))
      else if (!(await handOverPdf(page))) showMsg(t('export_error'))
    } catch (error) {
      report(error)
    }
  }
  const onExportFeed = () => {
    // Kept in the order of `PERIODS`, because the chosen index is used for both lists: index 2
    // gives six months and the label for six months. Sorting or filtering only one of them would
    // print a different period than the one chosen.
    const options = PERIODS.map(({ label }) => t(label))
    ActionSheet.show({
      options,
      onPress: (index) => {
        const months = PERIODS[index]?.months
        // An index outside the list has no period, and nothing starts.
        if (!months) return
        // The translated label travels along because the page prints it in its header.
        const print = () => printNotes(months, options[index] ?? '')
        void alone(() =>
          whileLoading(print, { text: t('export_feed_running'), longest: LONGEST_MS }),
        )
      },
    })
  }
  const address = calendarAddress(username)
  const copy = async () => {
    if (await copyText(address)) showMsg(t('user_setting_copy'))
  }

  const mark = <Icon name="export-variant" size={20} color={colors.inactiveColor} />

  return (
    <SettingGroup title={t('export_section_title')}>
      <SettingRow
        title={t('export_local')}
        subtitle={lastExport ? t('export_local_prefix') + exportedAgo : undefined}
        picture={mark}
        chevron={false}
        onPress={() => void alone(onExportCsv)}
        testID="export-csv"
      />
      {CALENDAR_URL !== '' && (
        <View style={styles.calendar}>
          <Text>{t('export_calendar')}</Text>
          <Text style={styles.quiet}>{t('export_calendar_url')}</Text>
          <View style={styles.address}>
            <Text style={styles.url} numberOfLines={1} testID="export-calendar-url">
              {address}
            </Text>
            <IconButton
              name="content-copy"
              size={20}
              color={colors.inactiveColor}
              accessibilityLabel={t('export_calendar_copy')}
              onPress={copy}
              testID="export-calendar-copy"
            />
          </View>
        </View>
      )}
      <SettingRow
        title={t('export_feed')}
        subtitle={t('export_feed_desc')}
        picture={mark}
        chevron={false}
        onPress={onExportFeed}
        testID="export-notes"
      />
    </SettingGroup>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  calendar: { gap: 2, paddingHorizontal: 16, paddingVertical: 12 },
  quiet: { ...fonts.body, color: colors.quietText },
  address: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: 6,
    borderRadius: 10,
    backgroundColor: colors.background,
  },
  url: { ...fonts.body, flex: 1, paddingLeft: 12 },
}))
