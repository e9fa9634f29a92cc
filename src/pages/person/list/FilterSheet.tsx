/*
 * Shows a sheet from the bottom in which a record filter is edited and then confirmed. The outer
 * component holds the dialog and its size, while the inner one keeps a draft that starts as the
 * filter in force. Pills write to the draft, and each change asks countOf again so that the title
 * tells how many rows the draft would leave. Years too old for a pill are picked on a wheel, which
 * takes the place of the pills until it is answered. Nothing reaches the caller before the confirm
 * button hands over the draft.
 */
import { useState } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { FilterPills, Pill } from '@/kit/FilterPills'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar, SheetTitle } from '@/kit/overlays/PickerBar'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { createStyles } from '@/theme/styles'
import { passText, STAGES } from '@/utils/rounds'
import { filterYears } from '@/views/records/filter-choices'
import type { LabelCatalogue, Named } from '@/views/records/label-catalogue'
import {
  countActiveRecordFilters,
  createEmptyRecordFilter,
  FILTER_ALL,
  FILTER_UNSET,
  RECORD_TYPES,
  type RecordFilter,
} from '@/views/records/record-filter'

/**
 * Half steps from 1 up. A tapped pill is compared with the draft by ===, so these must be the very
 * numbers that the filter holds in thumb.
 */
const RATINGS = [1, 1.5, 2, 2.5, 3, 3.5, 4, 4.5, 5]
const PASSES = [1, 2, 3, 4, 5, 6]

interface Props {
  visible: boolean
  /** The filter in force. */
  filter: RecordFilter
  /**
   * Channels, labels and groups each get a section only when their list has entries.
   */
  catalogue: LabelCatalogue
  /** Nothing until the works are read. */
  countOf: (filter: RecordFilter) => number | undefined
  /**
   * Gets a fresh object, after the dialog has been told to close.
   */
  onApply: (filter: RecordFilter) => void
  onClose: () => void
}

/** Edits a copy of the filter, which counts once it is confirmed. */
export function FilterSheet({ visible, onClose, ...content }: Props) {
  const t = useText()
  // The hook follows the window, so the limit is worked out anew after a rotation: a height of 800
  // allows 592.
  const { height } = useWindowDimensions()
  return (
    <Dialog
      visible={visible}
      bottom
      containerStyle={{ maxHeight: Math.round(height * 0.74) }}
      onDismiss={onClose}
      accessibilityLabel={t('filter')}
      testID="filter-sheet"
    >
      <Content {...content} />
    </Dialog>
  )
}

/**
 * Visibility stays with the dialog. The content closes itself through useCloseDialog, so it needs
 * no onClose.
 */
type ContentProps = Omit<Props, 'visible' | 'onClose'>

/**
 * One component draws both the pills and the year wheel, so the draft outlives the way to the
 * wheel and back.
 */
function Content({ filter, catalogue, countOf, onApply }: ContentProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  // The prop is read only when this component mounts; a filter that changes later does not reach a
  // draft already begun.
  const [draft, setDraft] = useState(filter)
  // Null shows the pills, a number shows the wheel standing at that year. The wheel opens at the
  // draft's year if that is an older one, otherwise at the first older year.
  const [pickedYear, setPickedYear] = useState<number | null>(null)
  // Near years are pills of their own, older ones are options of the wheel. A chosen year that is
  // not near gets an extra pill, since it could not be seen or taken back otherwise.
  const { near, older } = filterYears(new Date().getFullYear())
  // The pills compare by number, so the draft's year is turned into one first.
  const year = Number(draft.selectYear)

  /** A second tap on the same value takes it back. */
  const choose = <K extends keyof RecordFilter>(field: K, value: RecordFilter[K]) =>
    setDraft({ ...draft, [field]: draft[field] === value ? FILTER_ALL : value })

  // This return has to stay below the hooks above, which must run in the same order in both views.
  if (pickedYear !== null) {
    // Sets the year directly instead of through choose, which would take it back: with 2009 in the
    // draft, confirming 2009 on the wheel keeps it.
    const confirm = () => {
      // Turning the wheel changes only pickedYear. The draft gets the year here, so cancelling
      // leaves it as it was.
      setDraft({ ...draft, selectYear: pickedYear })
      setPickedYear(null)
    }
    return (
      <>
        <AnswerBar
          title={t('record_filter_pick_year')}
          cancel={() => setPickedYear(null)}
          confirm={confirm}
          testID="filter-year"
        />
        <View style={styles.wheel}>
          <WheelPicker
            options={older.map((value) => ({ value, label: String(value) }))}
            value={pickedYear}
            onChange={setPickedYear}
            accessibilityLabel={t('record_filter_year')}
            testID="filter-year-wheel"
          />
        </View>
      </>
    )
  }

  // Puts the choice for records without such an entry first, where it is wanted. Channels and
  // labels ask for it, groups do not.
  const namedOptions = (list: readonly Named[], unset: boolean) => [
    ...(unset ? [{ value: FILTER_UNSET, text: t('record_filter_unset') }] : []),
    ...list.map(({ id, content }) => ({ value: id, text: content })),
  ]
  // Undefined means not read yet and leaves the plain title. A count of 0 is a real answer and is
  // shown.
  const count = countOf(draft)
  // An untouched draft is still the caller's own filter object, so a copy is handed over.
  const apply = () => {
    close()
    onApply({ ...draft })
  }
  return (
    <>
      <PickerBar centered>
        <PickerAction
          secondary
          disabled={countActiveRecordFilters(draft) === 0}
          onPress={() => setDraft(createEmptyRecordFilter())}
          testID="filter-reset"
        >
          {t('record_filter_reset')}
        </PickerAction>
        <SheetTitle testID="filter-title">
          {count === undefined ? t('filter') : t('record_filter_sheet_title', { count })}
        </SheetTitle>
        <PickerAction primary onPress={apply} testID="filter-confirm">
          {t('confirm')}
        </PickerAction>
      </PickerBar>
      <SheetScrollView contentContainerStyle={styles.sections}>
        <FilterPills
          title={t('record_filter_year')}
          options={near.map((value) => ({ value, text: String(value) }))}
          value={year}
          onChoose={(value) => choose('selectYear', value)}
          testID="filter-years"
        >
          {year !== FILTER_ALL && !near.includes(year) && (
            <Pill
              text={String(year)}
              chosen
              onPress={() => choose('selectYear', year)}
              testID="filter-years-older"
            />
          )}
          <Pill
            text={t('record_filter_other')}
            chosen={false}
            opens
            onPress={() => setPickedYear(older.includes(year) ? year : (older[0] ?? year))}
            testID="filter-years-other"
          />
        </FilterPills>
        <FilterPills
          title={t('record_filter_type')}
          options={RECORD_TYPES.map((key) => ({ value: key, text: t(builtKey(`tab_${key}`)) }))}
          value={draft.type}
          onChoose={(value) => choose('type', value)}
          testID="filter-types"
        />
        <FilterPills
          title={t('status')}
          options={STAGES.map((key) => ({ value: key, text: t(key) }))}
          value={draft.mode}
          onChoose={(value) => choose('mode', value)}
          testID="filter-modes"
        />
        <FilterPills
          title={t('rating')}
          options={[
            { value: FILTER_UNSET, text: t('record_filter_unrated') },
            ...RATINGS.map((value) => ({ value, text: String(value), starred: true })),
          ]}
          value={draft.thumb}
          onChoose={(value) => choose('thumb', value)}
          testID="filter-ratings"
        />
        {catalogue.channels.length > 0 && (
          <FilterPills
            title={t('channel')}
            options={namedOptions(catalogue.channels, true)}
            value={draft.itemChannel}
            onChoose={(value) => choose('itemChannel', value)}
            testID="filter-channels"
          />
        )}
        <FilterPills
          title={t('record_filter_shia')}
          options={PASSES.map((value) => ({ value, text: passText(value) }))}
          value={draft.itemShia}
          onChoose={(value) => choose('itemShia', value)}
          testID="filter-passes"
        />
        {catalogue.labels.length > 0 && (
          <FilterPills
            title={t('label')}
            options={namedOptions(catalogue.labels, true)}
            value={draft.itemLabel}
            onChoose={(value) => choose('itemLabel', value)}
            testID="filter-labels"
          />
        )}
        {catalogue.groups.length > 0 && (
          <FilterPills
            title={t('record_filter_group')}
            options={namedOptions(catalogue.groups, false)}
            value={draft.itemGroup}
            onChoose={(value) => choose('itemGroup', value)}
            testID="filter-groups"
          />
        )}
      </SheetScrollView>
    </>
  )
}

const useStyles = createStyles(() => ({
  wheel: { flexDirection: 'row', paddingHorizontal: 16 },
  sections: { gap: 20, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
}))
