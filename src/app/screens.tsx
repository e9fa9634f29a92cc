import type { ComponentType } from 'react'
import type { OuterParams, RootParams } from '@/types/routes'
import type * as Later from './later-screens'
import { lazyScreen } from './lazy-screen'

type LaterScreen = {
  [K in keyof typeof Later]: (typeof Later)[K] extends ComponentType ? K : never
}[keyof typeof Later]

const laterScreens: ReturnType<typeof lazyScreen>[] = []

function later(name: LaterScreen): ComponentType {
  const screen = lazyScreen<LaterScreen>(() => import('./later-screens'), name)
  laterScreens.push(screen)
  return screen
}

/** Loads all other screens ahead, so that they open without a placeholder. */
export async function preloadScreens(): Promise<void> {
  await Promise.all(laterScreens.map((screen) => screen.preload()))
}

export interface ScreenEntry {
  component: ComponentType
  /** Slides in from the bottom rather than from the side. */
  fromBottom?: boolean
  /** Fades in over the page below, which shines through where it is clear. */
  over?: boolean
  /** Fills the whole display and turns with the phone. */
  film?: boolean
  /** For signed-in users: others would find nothing there and lose what they enter. */
  forUsers?: boolean
  /** Each id has a screen of its own, to which whatever leads there returns. */
  getId?: (route: { params?: object }) => string | undefined
}

/** A walk that picks a file does not return to one that plays them. */
const folderId = ({ params = {} }: { params?: object }): string | undefined =>
  'key' in params ? `${params.key} ${'callback' in params && !!params.callback}` : undefined

/** The screens over the tabs. */
export const rootScreens: Record<Exclude<keyof RootParams, 'Main'>, ScreenEntry> = {
  About: { component: later('AboutScreen') },
  AliPanExplore: { component: later('AliPanExploreScreen'), getId: folderId },
  AliPanVideo: { component: later('AliPanVideoScreen') },
  Address: { component: later('AddressScreen') },
  CalendarSetting: { component: later('CalendarSettingScreen') },
  ChannelEdit: { component: later('ChannelItemScreen'), forUsers: true },
  ChannelList: { component: later('ChannelListScreen'), forUsers: true },
  ChannelSearch: { component: later('SearchChannelScreen'), forUsers: true },
  Charts: { component: later('ChartsScreen') },
  Chase: { component: later('ChaseScreen') },
  Comment: { component: later('CommentScreen'), forUsers: true },
  CommunityRank: { component: later('RankScreen'), forUsers: true },
  Complaint: { component: later('ComplaintScreen'), forUsers: true },
  DataManageSetting: { component: later('DataManageSettingScreen'), forUsers: true },
  Deliver: { component: later('DeliverScreen'), forUsers: true },
  DiscoverAccounts: { component: later('DiscoverAccountsScreen'), forUsers: true },
  DoubanSyncSetting: { component: later('DoubanSyncScreen'), forUsers: true },
  Feed: { component: later('FeedScreen'), forUsers: true },
  FeedInput: { component: later('FeedInputScreen'), forUsers: true },
  FavoriteRank: { component: later('FavoriteRankScreen'), forUsers: true },
  FeedLabelList: { component: later('FeedLabelListScreen'), forUsers: true },
  Follow: { component: later('FollowScreen'), forUsers: true },
  FollowSearch: { component: later('FollowSearchScreen'), forUsers: true },
  FontSetting: { component: later('FontSettingScreen') },
  GroupEdit: { component: later('GroupEditScreen'), forUsers: true },
  ImagePreview: {
    component: later('ImagePreviewScreen'),
    over: true,
  },
  ItemDetail: {
    component: later('ItemDetailScreen'),
    fromBottom: true,
    forUsers: true,
  },
  ItemViewSetting: { component: later('ItemViewSettingScreen') },
  Label: { component: later('LabelScreen'), forUsers: true },
  LabelEdit: { component: later('LabelEditScreen'), forUsers: true },
  LabelTopic: { component: later('LabelTopicScreen') },
  LetterboxdSyncSetting: { component: later('LetterboxdSyncScreen'), forUsers: true },
  LocalFeedList: { component: later('LocalFeedListScreen'), forUsers: true },
  MonthlyList: { component: later('MonthlyListScreen') },
  PlatformAccount: { component: later('PlatformAccountScreen'), forUsers: true },
  Player: { component: later('PlayerScreen'), film: true },
  QrConfirm: { component: later('QrConfirmScreen') },
  QrScan: { component: later('QrScanScreen') },
  Message: { component: later('MessageScreen'), forUsers: true },
  RankDetail: { component: later('RankDetailScreen'), forUsers: true },
  RankingLabel: { component: later('ListsAndLabelsScreen'), forUsers: true },
  RankingLabelList: { component: later('LabelWorksScreen'), forUsers: true },
  RankingList: { component: later('ListScreen'), forUsers: true },
  PersonCenter: { component: later('PersonCenterScreen') },
  PersonItem: { component: later('PersonItemScreen'), forUsers: true },
  PersonSetting: { component: later('PersonSettingScreen') },
  RecordFilterScreen: { component: later('RecordFilterScreen') },
  RecordViewSetting: { component: later('RecordViewSettingScreen') },
  ResetAvatar: { component: later('SetAvatarScreen') },
  ResetNickname: { component: later('SetNicknameScreen') },
  ResetApple: { component: later('ResetAppleScreen') },
  ResetHuawei: { component: later('ResetHuaweiScreen') },
  ResetPassword: { component: later('ResetPasswordScreen') },
  ResetPhone: { component: later('ResetPhoneScreen') },
  ResetWx: { component: later('ResetWxScreen') },
  Scanner: { component: later('ScannerScreen') },
  ScreenViewSetting: { component: later('ScreenViewSettingScreen') },
  Search: {
    component: later('SearchScreen'),
    fromBottom: true,
  },
  SearchLocal: {
    component: later('SearchLocalScreen'),
    fromBottom: true,
    forUsers: true,
  },
  SearchSetting: {
    component: later('SearchSettingScreen'),
    fromBottom: true,
  },
  Share: { component: later('ShareScreen'), forUsers: true },
  SharedListDetail: { component: later('SharedListDetailScreen'), forUsers: true },
  SharedListEdit: { component: later('SharedListEditScreen'), forUsers: true },
  SharedListManage: { component: later('SharedListManageScreen'), forUsers: true },
  SharedListMembers: { component: later('SharedListMembersScreen'), forUsers: true },
  StepInfo: { component: later('StepInfoScreen') },
  Ticket: { component: later('TicketTabScreen'), forUsers: true },
  TicketEdit: { component: later('TicketEditScreen'), forUsers: true },
  TicketView: { component: later('TicketViewScreen'), forUsers: true },
  TimeZoneSetting: { component: later('TimeZoneSettingScreen') },
  UserFeed: { component: later('UserFeedScreen'), forUsers: true },
  UserInfo: { component: later('UserInfoScreen'), forUsers: true },
  UserItem: { component: later('UserItemScreen') },
  UserItemEdit: {
    component: later('ItemEditScreen'),
    fromBottom: true,
    forUsers: true,
  },
  UserItemGallery: { component: later('UserItemGalleryScreen'), forUsers: true },
  UserItemLabel: { component: later('UserItemLabelScreen') },
  WebView: { component: later('WebViewScreen') },
  WereadSyncSetting: { component: later('WereadSyncScreen'), forUsers: true },
  WidgetSetting: { component: later('WidgetSettingScreen') },
}

/** The screens beside the app itself. */
export const outerScreens: Record<Exclude<keyof OuterParams, 'App'>, ComponentType> = {
  SignIn: later('LoginScreen'),
  Register: later('RegisterScreen'),
  ForgotPassword: later('ForgotPasswordScreen'),
  EmailResetPassword: later('EmailResetPasswordScreen'),
  EmailBinding: later('EmailBindingScreen'),
  Feedback: later('FeedbackScreen'),
}

/** The first screen of the app. */
export const HomeTab = lazyScreen(() => import('@/pages/home/HomeScreen'), 'HomeScreen')
export const CommunityTab = later('CommunityScreen')
export const CalendarTab = later('CalendarScreen')
export const PersonTab = later('PersonCenter')
