/*
 * Offers the display, the view mode and the types of works in a bottom sheet, with a button that
 * shares the calendar. Display and types are changed through the functions in `choices`, while the
 * view mode is read from the user's settings and stored there. The sheet keeps no copy of any of
 * them, so an option looks chosen only once its source has changed. Tabs and type filters are
 * drawn by the same small component.
 */
import { useAtomValue } from 'jotai'
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { SheetIconButton } from '@/kit/overlays/SheetHeader'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { Press } from '@/kit/Press'
import { Segments } from '@/kit/Segments'
import { Text } from '@/kit/Text'
import { storeSettings } from '@/state/save-settings'
import { userSettingAtom } from '@/state/user-setting'
import { calendarOptionsDarkColors } from '@/theme/calendar-colors'
import { createStyles, useTheme } from '@/theme/styles'
import { getIconByMode, getKeyByMode } from '@/utils/item-types'
import { navigation } from '@/utils/navigation'
import {
  ALL_CALENDAR_TYPES,
  type CalendarTypes,
  toggleCalendarType,
} from '@/views/calendar/calendar-types'
import {
  CALENDAR_VIEW_OPTIONS,
  getCalendarViewMode,
  getCalendarViewModePatch,
} from '@/views/calendar/view-modes'
import { DISPLAYS } from './displays'
import type { CalendarChoices } from './useCalendarChoices'

interface OptionsSheetProps {
  visible: boolean
  close: () => void
  choices: CalendarChoices
}

/** What the tab shows and how. Each choice counts at once; the sheet stays. */
export function OptionsSheet({ visible, close, choices }: OptionsSheetProps) {
  const styles = useStyles()
  const t = useText()
  // Until `ready` the tabs, the types and sharing are disabled. The view mode does not wait for
  // it, as it comes from the user's settings.
  const { display, types, ready, chooseDisplay, chooseTypes } = choices
  const setting = useAtomValue(userSettingAtom)
  // Derived from the settings with each render. Pressing the segment that is already chosen stores
  // nothing; another one stores its patch, and the sheet does not wait for that to end.
  const mode = getCalendarViewMode(setting)
  return (
    <BottomSheet
      visible={visible}
      close={close}
      title={t('calendar_options_title')}
      trailing={<ShareButton types={types} ready={ready} />}
      testID="calendar-options"
    >
      <SheetScrollView contentContainerStyle={styles.content}>
        <View style={styles.line} accessibilityRole="tablist">
          {DISPLAYS.map(({ key, icon, label }) => (
            <Choice
              key={key}
              role="tab"
              icon={icon}
              label={t(label)}
              chosen={key === display}
              disabled={!ready}
              onPress={() => chooseDisplay(key)}
              testID={`display-${key}`}
            />
          ))}
        </View>
        <Text style={styles.heading}>{t('calendar_options_view')}</Text>
        <Segments
          segments={CALENDAR_VIEW_OPTIONS.map(({ key }) => ({
            value: key,
            label: t(`calendar_view_${key}`),
          }))}
          value={mode}
          onChange={(key) => key !== mode && void storeSettings(getCalendarViewModePatch(key))}
          accessibilityLabel={t('calendar_options_view')}
          testID="calendar-view"
        />
        {display === 'chase' ? (
          <Text style={styles.hint}>{t('calendar_chase_filter_hint')}</Text>
        ) : (
          <TypeFilter types={types} ready={ready} onChange={chooseTypes} />
        )}
      </SheetScrollView>
    </BottomSheet>
  )
}

/**
 * Reads the view mode from the settings itself and gets the types from the sheet, so what is
 * shared matches the choices at the moment of the press.
 */
function ShareButton({ types, ready }: { types: CalendarTypes; ready: boolean }) {
  const t = useText()
  const close = useCloseDialog()
  const setting = useAtomValue(userSettingAtom)
  const share = () => {
    // Closed first, so that the sheet does not stay open over the page that comes.
    close()
    // The display is not passed on: whichever is chosen, the type is that of the calendar's week,
    // with the view mode and the types.
    navigation.navigate('Share', {
      type: 'calendar-week',
      item: { initialView: getCalendarViewMode(setting), calendarTypes: types },
    })
  }
  return (
    <SheetIconButton
      name="export-variant"
      onPress={share}
      disabled={!ready}
      accessibilityLabel={t('share')}
      testID="calendar-share"
    />
  )
}

interface TypeFilterProps {
  types: CalendarTypes
  ready: boolean
  /**
   * Gets the whole new list, not the type that was pressed.
   */
  onChange: (types: CalendarTypes) => void
}

/**
 * Holds no selection of its own. A press makes a new list out of `types` and hands it up, and the
 * boxes change when that list comes back as a prop.
 */
function TypeFilter({ types, ready, onChange }: TypeFilterProps) {
  const styles = useStyles()
  const t = useText()
  // Equal counts are taken to mean that all types are chosen, which holds as long as `types` has
  // no type twice. With 3 of 5 the heading gives both numbers and the button for choosing all
  // appears; with 5 of 5 that button is gone.
  const total = ALL_CALENDAR_TYPES.length
  const count = types.length
  return (
    <>
      <View style={styles.filter}>
        <Text style={styles.heading} testID="calendar-filter">
          {count === total
            ? t('calendar_filter_all')
            : t('calendar_filter_count', { count, total })}
        </Text>
        {count < total && (
          <Press
            style={styles.all}
            onPress={() => onChange(ALL_CALENDAR_TYPES)}
            disabled={!ready}
            testID="calendar-filter-all"
          >
            <Text style={styles.allText}>{t('calendar_filter_select_all')}</Text>
          </Press>
        )}
      </View>
      <View style={styles.line}>
        {ALL_CALENDAR_TYPES.map((type) => (
          <Choice
            key={type}
            role="checkbox"
            icon={getIconByMode(type)}
            label={t(builtKey(`tab_${getKeyByMode(type)}`))}
            chosen={types.includes(type)}
            disabled={!ready}
            onPress={() => onChange(toggleCalendarType(types, type))}
            testID={`calendar-type-${getKeyByMode(type)}`}
          />
        ))}
      </View>
    </>
  )
}

/**
 * What `Choice` does not take out by name goes on to `Press`, so a property added here ends up
 * there too.
 */
interface ChoiceProps {
  /**
   * Also decides how the state is announced: a tab is selected, a checkbox is checked. The other
   * attribute stays undefined and is left out.
   */
  role: 'tab' | 'checkbox'
  /**
   * Taken from the properties of `Icon`, so a name that it does not know fails when types are
   * checked.
   */
  icon: Parameters<typeof Icon>[0]['name']
  label: string
  chosen: boolean
  disabled: boolean
  onPress: () => void
  testID: string
}

/**
 * One cell with an icon above its label. The label is also given for accessibility, as on screen
 * it is cut to one line.
 */
function Choice({ role, icon, label, chosen, ...press }: ChoiceProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      {...press}
      style={[styles.choice, chosen && styles.chosen]}
      accessibilityRole={role}
      accessibilityLabel={label}
      aria-selected={role === 'tab' ? chosen : undefined}
      aria-checked={role === 'checkbox' ? chosen : undefined}
    >
      <Icon name={icon} size={22} color={chosen ? colors.brandText : colors.quietText} />
      <Text style={[styles.label, chosen && styles.chosenLabel]} numberOfLines={1}>
        {label}
      </Text>
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => {
  // The three colours that differ by theme get the same names in both cases, so the styles below
  // need no further condition. A colour added to one side has to be added to the other.
  const look = dark
    ? calendarOptionsDarkColors
    : { surface: colors.entryInner, selectedSurface: '#E6ECF5', cardBorder: colors.entryLine }
  // Each option takes an equal share of its line, whatever its label. The border is there before
  // an option is chosen, so choosing changes its colour and moves nothing. The chosen styles come
  // after the plain ones in the lists above and therefore win.
  return {
    content: { gap: 10, paddingHorizontal: 16, paddingTop: 4 },
    line: { flexDirection: 'row', gap: 8 },
    heading: { ...fonts.subtitle, ...fonts.faceMedium, marginTop: 8 },
    hint: { ...fonts.subtitle, marginTop: 8, color: colors.quietText },
    filter: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
    },
    all: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 4 },
    allText: { ...fonts.subtitle, color: colors.brandText },
    choice: {
      flex: 1,
      minHeight: 64,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 4,
      paddingHorizontal: 2,
      borderRadius: 12,
      borderWidth: 1,
      borderColor: look.cardBorder,
      backgroundColor: look.surface,
    },
    chosen: { borderColor: colors.brandText, backgroundColor: look.selectedSurface },
    label: { ...fonts.body, color: colors.quietText },
    chosenLabel: { ...fonts.faceMedium, color: colors.brandText },
  }
})
