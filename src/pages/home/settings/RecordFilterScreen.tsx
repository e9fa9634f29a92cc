/*
 * Lets the user put together a filter from rows of pills and hands it back to the screen that
 * asked for it. The route params decide between two uses: a named tab for the settings of Home, or
 * a bare filter for the local search. Each choice is merged into one filter in state, from which
 * the summary is worked out anew on every render. Saving stores nothing itself; it adds the
 * summary to the filter and passes the result on.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { FilterPills, Pill } from '@/kit/FilterPills'
import { SettingPage } from '@/kit/SettingPage'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { useParams } from '@/kit/useParams'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import type { HeadTabFilter } from '@/types/head-tab'
import { uuid } from '@/utils/id'
import { handBack } from '@/utils/navigation'
import { passText, STAGES } from '@/utils/rounds'
import { showMsg } from '@/utils/toast'
import { filterYears } from '@/views/records/filter-choices'
import type { Named } from '@/views/records/label-catalogue'
import {
  FILTER_ALL,
  FILTER_STATUS_ALL,
  FILTER_UNSET,
  RECORD_TYPES,
} from '@/views/records/record-filter'
import { useLabelCatalogue } from '@/views/records/useLabelCatalogue'
import { describeFilter, OPEN_FILTER, STATUS_TEXTS } from './filter-text'
import { YearSheet } from './YearSheet'

/**
 * Kept as literals so that each value can look up its text in STATUS_TEXTS and be put into the
 * filter without a cast.
 */
const STATUSES = [0, 1, -1] as const
const STARS = [1, 2, 3, 4, 5]
const PASSES = [1, 2, 3, 4, 5, 6]

/**
 * Limits for the two lists whose length depends on the user's own channels and labels. They are
 * worked out once, when the module loads.
 */
const CHANNELS_HEIGHT = scale(200)
const LABELS_HEIGHT = scale(300)

/**
 * The filter keeps the id, not the name, so it still holds after a label or channel is renamed.
 */
const optionOf = ({ id, content }: Named) => ({ value: id, text: content })

/** Edits the filter behind a tab of Home, or that of a list to pick works from. */
export function RecordFilterScreen() {
  const styles = useStyles()
  const t = useText()
  const params = useParams('RecordFilterScreen')
  // Opening the screen without params counts as making a new tab, because only an explicit 'all'
  // selects the search.
  const forTab = params?.filterType !== 'all'
  const names = useLabelCatalogue()
  const [name, setName] = useState(params?.content ?? '')
  // The open filter lies underneath, so a filter that lacks a field gets the value that lets
  // everything through. Given { type: 'book' }, the result asks for books and leaves the rest
  // open.
  const [filter, setFilter] = useState<HeadTabFilter>({ ...OPEN_FILTER, ...params?.filter })
  // Worked out once, so the years on offer stay the same while the screen is open.
  const [years] = useState(() => filterYears(new Date().getFullYear()))
  const [pickingYear, setPickingYear] = useState(false)

  // Replaces only the named fields. Each row of pills passes its own field, so the rows cannot
  // overwrite each other.
  const change = (part: Partial<HeadTabFilter>) => setFilter((before) => ({ ...before, ...part }))
  const summary = describeFilter(filter, names, t)
  // The literal types are held so that the same option fits rows whose other values are numbers,
  // ids or type names.
  const all = { value: FILTER_ALL, text: t('all') } as const
  const unset = { value: FILTER_UNSET, text: t('record_filter_unset') } as const
  // The first of the older years is taken as the latest of them. If that were 2015, a filter for
  // 2011 would light the last pill and show 2011 on it, while 2018 would leave that pill with its
  // general text.
  const olderYear = filter.year !== FILTER_ALL && filter.year <= years.older[0]

  // Returns without handing anything back when a tab has no name, so the screen stays open with
  // all choices kept.
  const save = () => {
    // The summary is frozen into the filter here, in the language and with the label names of this
    // moment; a desc that came in with the params is replaced.
    const chosen = { ...filter, desc: summary }
    if (!forTab) handBack('SearchLocal', { filter: chosen })
    else if (name === '') showMsg(t('entry_required', { field: t('record_edit_title') }))
    else {
      // The key of an edited tab is kept, since putTab finds the tab to replace by it, and a new
      // tab gets a fresh one. Hidden is set to false either way, so saving a hidden tab brings it
      // back into sight.
      const tab = { key: params?.key ?? uuid(), content: name, hidden: false, filter: chosen }
      handBack('RecordViewSetting', { tab })
    }
  }

  // Status and stage are asked only for a search. For a tab they stay as they came, open unless
  // the params say otherwise, though the summary would still name them. The cards for channels and
  // labels are left out while there are none to choose. The year sheet begins at the filter's year
  // if that is among the older ones, else at the first of these.
  return (
    <SettingPage title={t('filter')} onSave={save} testID="record-filter">
      <View style={styles.card}>
        {forTab && (
          <TextField
            label="名称："
            value={name}
            onChangeText={setName}
            placeholder={t('input_placeholder')}
            maxLength={40}
            autoCapitalize="none"
            autoComplete="off"
            autoCorrect={false}
            spellCheck={false}
            testID="filter-name"
          />
        )}
        <Text testID="filter-summary">
          <Text style={styles.caption}>已选：</Text>
          {summary}
        </Text>
      </View>

      <View style={styles.card}>
        {!forTab && (
          <FilterPills
            title={t('status')}
            options={[
              { value: FILTER_STATUS_ALL, text: t('all') },
              ...STATUSES.map((value) => ({ value, text: t(STATUS_TEXTS[value]) })),
            ]}
            value={filter.status}
            onChoose={(status) => change({ status })}
            testID="filter-status"
          />
        )}
        <FilterPills
          title={t('record_filter_type')}
          options={[
            all,
            ...RECORD_TYPES.map((value) => ({ value, text: t(builtKey(`tab_${value}`)) })),
          ]}
          value={filter.type}
          onChoose={(type) => change({ type })}
          testID="filter-type"
        />
        {!forTab && (
          <FilterPills
            title={t('progress_overview_title')}
            options={[all, ...STAGES.map((value) => ({ value, text: t(value) }))]}
            value={filter.mode}
            onChoose={(mode) => change({ mode })}
            testID="filter-mode"
          />
        )}
        <FilterPills
          title={t('record_filter_year')}
          options={[all, ...years.near.map((value) => ({ value, text: String(value) }))]}
          value={filter.year}
          onChoose={(year) => change({ year })}
          testID="filter-year"
        >
          <Pill
            text={olderYear ? String(filter.year) : t('record_filter_other')}
            chosen={olderYear}
            onPress={() => setPickingYear(true)}
            opens
            testID="filter-year-other"
          />
        </FilterPills>
        <FilterPills
          title={t('rating')}
          options={[
            all,
            { value: FILTER_UNSET, text: t('record_filter_unrated') },
            ...STARS.map((value) => ({ value, text: String(value), starred: true })),
          ]}
          value={filter.thumb}
          onChoose={(thumb) => change({ thumb })}
          testID="filter-thumb"
        />
        <FilterPills
          title={t('record_filter_shia')}
          options={[all, ...PASSES.map((value) => ({ value, text: passText(value) }))]}
          value={filter.shia}
          onChoose={(shia) => change({ shia })}
          testID="filter-shia"
        />
      </View>

      {names.channels.length > 0 && (
        <View style={styles.card}>
          <FilterPills
            title={t('channel')}
            options={[all, unset, ...names.channels.map(optionOf)]}
            value={filter.channel}
            onChoose={(channel) => change({ channel })}
            maxHeight={CHANNELS_HEIGHT}
            testID="filter-channel"
          />
        </View>
      )}
      {names.labels.length > 0 && (
        <View style={styles.card}>
          <FilterPills
            title={t('label')}
            options={[all, unset, ...names.labels.map(optionOf)]}
            value={filter.label}
            onChoose={(label) => change({ label })}
            maxHeight={LABELS_HEIGHT}
            testID="filter-label"
          />
        </View>
      )}

      <YearSheet
        visible={pickingYear}
        close={() => setPickingYear(false)}
        years={years.older}
        start={years.older.includes(filter.year) ? filter.year : years.older[0]}
        onConfirm={(year) => change({ year })}
      />
    </SettingPage>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  card: { gap: 16, padding: 16, borderRadius: 14, backgroundColor: colors.entryPanel },
  caption: { ...fonts.title, color: colors.quietText },
}))
