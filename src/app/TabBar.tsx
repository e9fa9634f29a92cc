import type { BottomTabBarProps } from '@react-navigation/bottom-tabs'
import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { useWindowDimensions, View } from 'react-native'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { type TextKey, useText } from '@/i18n/i18n'
import { GlassLayer, useGlassSurface } from '@/kit/Glass'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { landmark } from '@/platform/spoken'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import type { TabParams } from '@/types/routes'
import { navigation } from '@/utils/navigation'
import { useMissingRecord } from '@/views/records/useMissingRecord'

interface Tab {
  icon: IconName
  chosenIcon: IconName
  name: TextKey
}

export const TABS: Record<keyof TabParams, Tab> = {
  Home: {
    icon: 'home-variant-outline',
    chosenIcon: 'home-variant',
    name: 'tab_bar_home',
  },
  Community: {
    icon: 'account-group-outline',
    chosenIcon: 'account-group',
    name: 'community',
  },
  Calendar: {
    icon: 'calendar-month-outline',
    chosenIcon: 'calendar-month',
    name: 'calendar_tab_records',
  },
  Person: {
    icon: 'account-outline',
    chosenIcon: 'account',
    name: 'tab_bar_person',
  },
}

/** The tabs float over the page, with the search button beside them and a tip for visitors above. */
export function TabBar({ state, navigation: tabs }: BottomTabBarProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { bottom } = useSafeAreaInsets()
  const t = useText()
  const { uid } = useAtomValue(userInfoAtom)
  const fetchRecord = useMissingRecord()
  const glass = useGlassSurface(BAR_HEIGHT / 2, 0.92)

  const { width } = useWindowDimensions()
  const tabWidth = Math.min(MOST_TAB_WIDTH, (width - BESIDE_TABS) / state.routes.length)

  const place = useSharedValue(state.index)
  useEffect(() => {
    place.set(withTiming(state.index, { duration: 200 }))
  }, [state.index, place])
  const mark = useAnimatedStyle(() => ({
    transform: [{ translateX: place.get() * tabWidth }],
  }))

  return (
    <View
      style={[styles.layer, { paddingBottom: Math.max(bottom, 12) }]}
      pointerEvents="box-none"
      {...landmark('navigation')}
      testID="tab-bar"
    >
      {uid === '' && (
        <Press
          style={styles.tip}
          onPress={() => navigation.navigate('SignIn')}
          testID="sign-in-tip"
        >
          <Text style={styles.tipText}>{t('tab_bar_sign_in')}</Text>
          <Icon name="chevron-right" size={18} color={colors.onBrand} />
        </Press>
      )}
      {fetchRecord && COUNTING_TABS.includes(state.routes[state.index]?.name ?? '') && (
        <Press style={styles.tip} onPress={fetchRecord} testID="record-missing">
          <Text style={styles.tipText}>{t('record_missing')}</Text>
          <Icon name="refresh" size={18} color={colors.onBrand} />
        </Press>
      )}
      <View style={styles.row} pointerEvents="box-none">
        <View style={[styles.surface, styles.tabs]} accessibilityRole="tablist">
          <GlassLayer glass={glass} />
          <Animated.View style={[styles.mark, { width: tabWidth }, mark]} />
          {state.routes.map((route, index) => {
            const tab = TABS[route.name as keyof TabParams]
            const chosen = index === state.index
            const color = chosen ? colors.activeColor : colors.quietText
            return (
              <Press
                key={route.key}
                style={[styles.tab, { width: tabWidth }]}
                onPress={() => {
                  const event = tabs.emit({
                    type: 'tabPress',
                    target: route.key,
                    canPreventDefault: true,
                  })
                  if (!chosen && !event.defaultPrevented) tabs.navigate(route.name)
                }}
                accessibilityRole="tab"
                aria-selected={chosen}
                accessibilityLabel={t(tab.name)}
                testID={`tab-${route.name}`}
              >
                <Icon name={chosen ? tab.chosenIcon : tab.icon} size={24} color={color} />
                <Text style={[styles.name, { color }]} numberOfLines={1}>
                  {t(tab.name)}
                </Text>
              </Press>
            )
          })}
        </View>
        <Press
          style={[styles.surface, styles.search]}
          onPress={() => navigation.navigate('Search')}
          accessibilityLabel={t('func_search')}
          testID="tab-search"
        >
          <GlassLayer glass={glass} />
          <Icon name="magnify" size={26} />
        </Press>
      </View>
    </View>
  )
}

/** They would show an empty record as it is; Home tells in the place of the works that it is missing. */
const COUNTING_TABS = ['Calendar', 'Person']

const BAR_HEIGHT = 58
const MOST_TAB_WIDTH = 64
const MARGIN = 4
const GAP = 10
/** The search button and the room around it and the tabs. */
const BESIDE_TABS = BAR_HEIGHT + GAP + 2 * MARGIN + 24

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  layer: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center', gap: 10 },
  tip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    minHeight: 44,
    paddingLeft: 18,
    paddingRight: 12,
    borderRadius: 22,
    backgroundColor: colors.brand,
  },
  tipText: { ...fonts.subtitle, color: colors.onBrand },
  row: { flexDirection: 'row', gap: GAP },
  surface: {
    height: BAR_HEIGHT,
    borderRadius: BAR_HEIGHT / 2,
    boxShadow: dark ? '0 6px 24px rgba(0,0,0,0.5)' : '0 6px 24px rgba(20,30,50,0.14)',
  },
  tabs: { flexDirection: 'row', padding: MARGIN },
  mark: {
    position: 'absolute',
    left: MARGIN,
    top: MARGIN,
    height: BAR_HEIGHT - 2 * MARGIN,
    borderRadius: BAR_HEIGHT / 2,
    backgroundColor: dark ? 'rgba(255,255,255,0.1)' : 'rgba(20,30,50,0.06)',
  },
  tab: { alignItems: 'center', justifyContent: 'center', gap: 1 },
  name: { ...fonts.label, lineHeight: undefined },
  search: { width: BAR_HEIGHT, alignItems: 'center', justifyContent: 'center' },
}))
