/*
 * Frames the whole showcase: a title, the settings for its looks, a tab for each chapter and the
 * chosen chapter beside or below them. The table `CHAPTERS` feeds both the tabs and the content,
 * and the chosen entry is the one piece of state here. Pressing a tab stores its entry, and the
 * next render mounts that entry's component. Everything sits inside `OverlayHost`. Tablets get a
 * side column, other devices a bar that scrolls sideways.
 */
import { type ComponentType, useEffect, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Logo } from '@/kit/Logo'
import { OverlayHost } from '@/kit/overlays/OverlayHost'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { hideSplash } from '@/platform/splash'
import { createStyles, useTheme } from '@/theme/styles'
import { BasicShowcase } from './BasicShowcase'
import { ControlShowcase } from './ControlShowcase'
import { ListShowcase } from './ListShowcase'
import { Looks } from './Looks'
import { MonthShowcase } from './MonthShowcase'
import { NoteShowcase } from './NoteShowcase'
import { OverlayShowcase } from './OverlayShowcase'
import { PageShowcase } from './PageShowcase'
import { PickerShowcase } from './PickerShowcase'
import { PictureShowcase } from './PictureShowcase'
import { SortShowcase } from './SortShowcase'
import { WidgetShowcase } from './WidgetShowcase'
import { WorkShowcase } from './WorkShowcase'

/**
 * Read by position, so the order of the four parts matters. The id marks the chosen tab, serves as
 * React key and goes into the test id, so it must be unique. The component is rendered without
 * props and may not require any.
 */
type Entry = [id: string, name: string, icon: IconName, Content: ComponentType]

/**
 * The type promises at least one entry, so `CHAPTERS[0]` is known to exist and can be the first
 * choice. The order here is the order of the tabs, and a new chapter needs no more than its import
 * and a line in this table. Icons may repeat; ids may not.
 */
const CHAPTERS: [Entry, ...Entry[]] = [
  ['basics', 'Basics', 'star-outline', BasicShowcase],
  ['controls', 'Controls', 'cog', ControlShowcase],
  ['works', 'Works', 'bookshelf', WorkShowcase],
  ['months', 'Months', 'calendar-month-outline', MonthShowcase],
  ['widgets', 'Widgets', 'cellphone', WidgetShowcase],
  ['notes', 'Notes', 'feather', NoteShowcase],
  ['pictures', 'Pictures', 'image-outline', PictureShowcase],
  ['pages', 'Pages', 'cellphone', PageShowcase],
  ['overlays', 'Overlays', 'chat-outline', OverlayShowcase],
  ['pickers', 'Pickers', 'calendar-month-outline', PickerShowcase],
  ['lists', 'Lists', 'view-compact-outline', ListShowcase],
  ['sorting', 'Sorting', 'swap-vertical', SortShowcase],
]

/** Shows the pieces of the interface kit in all their states, by theme, language and font size. */
export function ShowcaseScreen() {
  const styles = useStyles()
  // Only the upper inset is applied, as padding of the whole page, which keeps the title clear of
  // the status bar.
  const { top } = useSafeAreaInsets()
  // Keeps the whole entry and not just its component. A bare function given to a state setter
  // would be called by React as an updater instead of being stored.
  const [chapter, choose] = useState(CHAPTERS[0])

  // Runs once, after the first render has been committed, so the splash screen gives way to a page
  // that is already there. Nothing waits for the promise.
  useEffect(() => {
    void hideSplash()
  }, [])

  // Skips the name and the icon. The capital letter of `Content` is needed, as JSX takes a
  // lower-case tag for a built-in element. A change of chapter changes the component's type, so
  // React unmounts the old chapter and its state is gone on return.
  const [chosen, , , Content] = chapter
  // Built once for both layouts, which differ only in what wraps the tabs.
  const tabs = CHAPTERS.map((entry) => (
    <Tab key={entry[0]} entry={entry} chosen={entry[0] === chosen} choose={() => choose(entry)} />
  ))
  return (
    <OverlayHost>
      <CommonStatusBar />
      <View style={[styles.page, { paddingTop: top }]}>
        <View style={styles.side}>
          <View style={styles.top}>
            <View style={styles.title}>
              <Logo size={32} />
              <Text style={styles.name} accessibilityRole="header">
                Interface kit
              </Text>
            </View>
            <Looks />
          </View>
          {device.isPad ? (
            <View style={styles.list}>{tabs}</View>
          ) : (
            <ScrollView
              horizontal
              showsHorizontalScrollIndicator={false}
              contentContainerStyle={styles.line}
            >
              {tabs}
            </ScrollView>
          )}
        </View>
        <View style={styles.content}>
          <Content />
        </View>
      </View>
    </OverlayHost>
  )
}

/**
 * `choose` takes no argument because the screen has already bound it to the entry.
 */
interface TabProps {
  entry: Entry
  chosen: boolean
  choose: () => void
}

/**
 * Leaves the fourth part of the entry unread, since a tab has no use for the component. The chosen
 * state shows in the background and is also told to assistive technology by `aria-current`.
 */
function Tab({ entry: [id, name, icon], chosen, choose }: TabProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Worked out here because the icon takes it as a prop and the text as a style. It has to change
  // together with the `chosen` background, or the label could vanish into it.
  const color = chosen ? colors.onBrand : colors.text
  return (
    <Press
      style={[styles.tab, chosen && styles.chosen]}
      onPress={choose}
      aria-current={chosen ? 'page' : undefined}
      testID={`showcase-${id}`}
    >
      <Icon name={icon} size={20} color={color} />
      <Text style={{ color }}>{name}</Text>
    </Press>
  )
}

/**
 * The same `isPad` flag that picks the wrapper of the tabs also picks the direction of the page,
 * so both must agree: a row with a 248 wide column on tablets, otherwise a stack. `list` serves
 * the first and `line` the second. A radius of 22 is half the minimum height of 44, which rounds
 * the ends of a tab fully.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: {
    flex: 1,
    flexDirection: device.isPad ? 'row' : 'column',
    backgroundColor: colors.background,
  },
  side: device.isPad
    ? { width: 248, gap: 20, padding: 16, backgroundColor: colors.pageBackground }
    : { gap: 8, paddingVertical: 8, backgroundColor: colors.pageBackground },
  top: device.isPad
    ? { gap: 20 }
    : {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        paddingHorizontal: 16,
      },
  title: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { ...fonts.h4, fontWeight: '600', flexShrink: 1 },
  list: { gap: 4 },
  line: { gap: 4, paddingHorizontal: 12 },
  tab: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 22,
  },
  chosen: { backgroundColor: colors.brand },
  content: { flex: 1 },
}))
