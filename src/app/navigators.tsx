import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import {
  createNativeStackNavigator,
  type NativeStackNavigationOptions,
} from '@react-navigation/native-stack'
import { type ReactElement, Suspense } from 'react'
import { useText } from '@/i18n/i18n'
import { Loading } from '@/kit/Loading'
import type { OuterParams, RootParams, TabParams } from '@/types/routes'
import { ErrorBoundary } from './ErrorScreen'
import { KeptScreen } from './KeptScreen'
import {
  CalendarTab,
  CommunityTab,
  HomeTab,
  outerScreens,
  PersonTab,
  rootScreens,
  type ScreenEntry,
} from './screens'
import { useStackOptions } from './stack-options'
import { TABS, TabBar } from './TabBar'
import { UserScreen } from './UserScreen'

const Outer = createNativeStackNavigator<OuterParams>()
const Root = createNativeStackNavigator<RootParams>()
const Tabs = createBottomTabNavigator<TabParams>()

const entries = <T extends object>(table: T) => Object.entries(table) as [keyof T, T[keyof T]][]

interface LayoutProps {
  route: { name: string }
  options: { title?: string }
  children: ReactElement
}

/** Every screen waits for its own code and keeps its own crashes. */
const screenLayout = ({ route, options, children }: LayoutProps) => (
  <KeptScreen title={options.title} frame={route.name === 'App' || route.name === 'Main'}>
    <ErrorBoundary>
      <Suspense fallback={<Loading />}>{children}</Suspense>
    </ErrorBoundary>
  </KeptScreen>
)

const userLayout = ({ children, ...props }: LayoutProps) =>
  screenLayout({ ...props, children: <UserScreen>{children}</UserScreen> })

function MainTabs() {
  const t = useText()
  return (
    <Tabs.Navigator
      screenOptions={({ route }) => ({ headerShown: false, title: t(TABS[route.name].name) })}
      screenLayout={screenLayout}
      tabBar={(props) => <TabBar {...props} />}
    >
      <Tabs.Screen name="Home" component={HomeTab} />
      <Tabs.Screen name="Community" component={CommunityTab} />
      <Tabs.Screen name="Calendar" component={CalendarTab} />
      <Tabs.Screen name="Person" component={PersonTab} />
    </Tabs.Navigator>
  )
}

function optionsOf({ fromBottom, over, film }: ScreenEntry): NativeStackNavigationOptions {
  if (film) {
    return { orientation: 'default', autoHideHomeIndicator: true, navigationBarHidden: true }
  }
  if (over) return { presentation: 'transparentModal', animation: 'fade' }
  return fromBottom ? { animation: 'slide_from_bottom' } : {}
}

function RootStack() {
  return (
    <Root.Navigator screenOptions={useStackOptions()} screenLayout={screenLayout}>
      <Root.Screen name="Main" component={MainTabs} />
      {entries(rootScreens).map(([name, entry]) => (
        <Root.Screen
          key={name}
          name={name}
          component={entry.component}
          getId={entry.getId}
          options={optionsOf(entry)}
          layout={entry.forUsers ? userLayout : undefined}
        />
      ))}
    </Root.Navigator>
  )
}

export function OuterStack() {
  return (
    <Outer.Navigator
      initialRouteName="App"
      screenOptions={{ ...useStackOptions(), animation: 'none' }}
      screenLayout={screenLayout}
    >
      <Outer.Screen name="App" component={RootStack} />
      {entries(outerScreens).map(([name, component]) => (
        <Outer.Screen key={name} name={name} component={component} />
      ))}
    </Outer.Navigator>
  )
}
