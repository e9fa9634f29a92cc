/*
 * Builds the form that adding and editing a record share. RecordFormPage is the frame with cancel
 * and confirm, also used alone while a record is being read; RecordForm fills it with the rows.
 * Rating and file are controlled by the caller through props and callbacks. Labels, lists and
 * channels are not changed here: their rows open other screens and pass the present choice along.
 */
import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { column } from '@/kit/frames'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { scanTicketAtom } from '@/state/hand-over'
import { createStyles } from '@/theme/styles'
import type { DriveLink, LabelRef } from '@/types/record'
import type { PickedSettings } from '@/types/routes'
import { goBack, navigation } from '@/utils/navigation'
import { StarRating } from '@/views/StarRating'
import { ChosenRow } from './ChosenRow'
import { PlaySourceRow } from './PlaySourceRow'

/**
 * Cancel is no prop, because the page itself binds that button to goBack.
 */
interface PageProps {
  title: string
  /** Absent while there is nothing to confirm. */
  onConfirm?: () => void
  children: ReactNode
}

/** The page of a record's settings, with its answers above them. */
export function RecordFormPage({ title, onConfirm, children }: PageProps) {
  // Without `onConfirm` the button stays in its place but is disabled. AddForm relies on this when
  // it has no work, and EditForm until its record has been read.
  const t = useText()
  return (
    <Screen
      title={title}
      placement="center"
      leftComponent={
        <Button kind="plain" title={t('cancel')} onPress={goBack} testID="record-cancel" />
      }
      rightComponent={
        <Button
          kind="plain"
          title={t('confirm')}
          onPress={onConfirm}
          disabled={!onConfirm}
          testID="record-confirm"
        />
      }
      ground="soft"
      testID="record-form"
    >
      {children}
    </Screen>
  )
}

/**
 * `children` is taken out and declared again because it is optional here: AddForm passes the stage
 * and dates, EditForm passes nothing.
 */
interface Props extends Omit<PageProps, 'children'> {
  /** Of the record; a work that has none yet has no tickets either. */
  itemId?: string
  thumb: number
  onThumb: (thumb: number) => void
  /**
   * The caller has to fill in missing choices first, for example with empty lists, because the
   * rows map over them without a check.
   */
  chosen: Required<PickedSettings>
  /** The file of the cloud drive that the record plays. */
  source: DriveLink | null
  onSource: (source: DriveLink | null) => void
  /** What comes before the rating. */
  children?: ReactNode
}

/**
 * Serves labels and lists, whose name is in `content`. Channels carry theirs in `label` and are
 * mapped separately below.
 */
const namesOf = (refs: readonly LabelRef[]): string[] => refs.map(({ content }) => content)

/** The settings of a record: its rating, labels, lists, channels and video. */
export function RecordForm({
  title,
  itemId,
  thumb,
  onThumb,
  chosen: { labels, lists, channels },
  source,
  onSource,
  onConfirm,
  children,
}: Props) {
  const styles = useStyles()
  const t = useText()
  // Added to the bottom padding so that the last row can be scrolled clear of the system area: an
  // inset of 34 gives 58.
  const { bottom } = useSafeAreaInsets()
  // While a scanned ticket waits, the row that leads to the record's tickets is hidden, even for a
  // record that has an id. AddForm reads the same atom to go on to the ticket after an add.
  const scanned = useAtomValue(scanTicketAtom)
  // Labels and lists are chosen on the same 'Label' screen. The callback carries the present
  // choice under `labels` for the one and under `ranks` for the other, so the two keys must not be
  // mixed up.
  return (
    <RecordFormPage title={title} onConfirm={onConfirm}>
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        {children}
        <SettingGroup>
          <SettingRow
            title={t('rating')}
            trailing={
              <StarRating thumb={thumb} onChange={onThumb} clearable testID="record-rating" />
            }
          />
        </SettingGroup>
        <SettingGroup>
          <ChosenRow
            title={t('label')}
            names={namesOf(labels)}
            onPress={() =>
              navigation.navigate('Label', { callback: { route: 'ItemDetail', labels } })
            }
            testID="record-labels"
          />
          <ChosenRow
            title={t('tab_rank')}
            names={namesOf(lists)}
            onPress={() =>
              navigation.navigate('Label', { callback: { route: 'ItemDetail', ranks: lists } })
            }
            testID="record-lists"
          />
          <ChosenRow
            title={t('channel')}
            names={channels.map(({ label }) => label)}
            onPress={() => navigation.navigate('ChannelSearch', { channels })}
            testID="record-channels"
          />
          {itemId && !scanned && (
            <SettingRow
              title={t('person_ticket')}
              value={t('search_check')}
              onPress={() => navigation.navigate('TicketView', { itemId })}
              testID="record-tickets"
            />
          )}
          <PlaySourceRow source={source} onChange={onSource} />
        </SettingGroup>
      </FormScrollView>
    </RecordFormPage>
  )
}

/**
 * `column` is spread first, so the values below win where both set the same key. The bottom
 * padding is missing here because it depends on the inset and is set inline.
 */
const useStyles = createStyles(() => ({
  content: {
    ...column,
    gap: 16,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
}))
