import type { ComponentType } from 'react'
import type { OuterParams, RootParams } from '@/types/routes'
import { type LazyScreen, lazyScreen } from './lazy-screen'

export interface ScreenEntry {
  component: LazyScreen
  /** Slides in from the bottom rather than from the side. */
  fromBottom?: boolean
  /** Fades in over the page below, which shines through where it is clear. */
  over?: boolean
}

/** The screens over the tabs. A route stands here once its screen exists. */
export const rootScreens: { [K in Exclude<keyof RootParams, 'Main'>]?: ScreenEntry } = {
  About: {
    component: lazyScreen(() => import('@/pages/person/AboutScreen'), 'AboutScreen'),
  },
  ChannelEdit: {
    component: lazyScreen(() => import('@/pages/label/ChannelItemScreen'), 'ChannelItemScreen'),
  },
  ChannelList: {
    component: lazyScreen(() => import('@/pages/label/ChannelListScreen'), 'ChannelListScreen'),
  },
  ChannelSearch: {
    component: lazyScreen(() => import('@/pages/label/SearchChannelScreen'), 'SearchChannelScreen'),
  },
  Chase: {
    component: lazyScreen(() => import('@/pages/chase/ChaseScreen'), 'ChaseScreen'),
  },
  FeedInput: {
    component: lazyScreen(() => import('@/pages/feed/FeedInputScreen'), 'FeedInputScreen'),
  },
  FavoriteRank: {
    component: lazyScreen(() => import('@/pages/label/FavoriteRankScreen'), 'FavoriteRankScreen'),
  },
  FeedLabelList: {
    component: lazyScreen(() => import('@/pages/label/FeedLabelListScreen'), 'FeedLabelListScreen'),
  },
  GroupEdit: {
    component: lazyScreen(() => import('@/pages/label/GroupEditScreen'), 'GroupEditScreen'),
  },
  ImagePreview: {
    component: lazyScreen(
      () => import('@/components/preview/ImagePreviewScreen'),
      'ImagePreviewScreen',
    ),
    over: true,
  },
  ItemDetail: {
    component: lazyScreen(() => import('@/pages/record/ItemDetailScreen'), 'ItemDetailScreen'),
    fromBottom: true,
  },
  ItemViewSetting: {
    component: lazyScreen(
      () => import('@/pages/home/settings/ItemViewSettingScreen'),
      'ItemViewSettingScreen',
    ),
  },
  Label: {
    component: lazyScreen(() => import('@/pages/label/LabelScreen'), 'LabelScreen'),
  },
  LabelEdit: {
    component: lazyScreen(() => import('@/pages/label/LabelEditScreen'), 'LabelEditScreen'),
  },
  LabelTopic: {
    component: lazyScreen(() => import('@/pages/feed/list/LabelTopicScreen'), 'LabelTopicScreen'),
  },
  LocalFeedList: {
    component: lazyScreen(
      () => import('@/pages/feed/list/LocalFeedListScreen'),
      'LocalFeedListScreen',
    ),
  },
  RankingLabel: {
    component: lazyScreen(() => import('@/pages/label/RankingScreen'), 'RankingScreen'),
  },
  RankingLabelList: {
    component: lazyScreen(
      () => import('@/pages/label/RankingLabelListScreen'),
      'RankingLabelListScreen',
    ),
  },
  RankingList: {
    component: lazyScreen(() => import('@/pages/label/RankingListScreen'), 'RankingListScreen'),
  },
  PersonItem: {
    component: lazyScreen(() => import('@/pages/person/list/PersonItemScreen'), 'PersonItemScreen'),
  },
  RecordFilterScreen: {
    component: lazyScreen(
      () => import('@/pages/home/settings/RecordFilterScreen'),
      'RecordFilterScreen',
    ),
  },
  RecordViewSetting: {
    component: lazyScreen(
      () => import('@/pages/home/settings/RecordViewSettingScreen'),
      'RecordViewSettingScreen',
    ),
  },
  Search: {
    component: lazyScreen(() => import('@/pages/search/SearchScreen'), 'SearchScreen'),
    fromBottom: true,
  },
  SearchLocal: {
    component: lazyScreen(
      () => import('@/pages/search/local/SearchLocalScreen'),
      'SearchLocalScreen',
    ),
    fromBottom: true,
  },
  SearchSetting: {
    component: lazyScreen(
      () => import('@/pages/search/SearchSettingScreen'),
      'SearchSettingScreen',
    ),
    fromBottom: true,
  },
  StepInfo: {
    component: lazyScreen(() => import('@/pages/user-item/steps/StepInfoScreen'), 'StepInfoScreen'),
  },
  UserItem: {
    component: lazyScreen(() => import('@/pages/user-item/UserItemScreen'), 'UserItemScreen'),
  },
  UserItemEdit: {
    component: lazyScreen(() => import('@/pages/record/edit/ItemEditScreen'), 'ItemEditScreen'),
    fromBottom: true,
  },
  UserItemGallery: {
    component: lazyScreen(
      () => import('@/pages/record/cover/UserItemGalleryScreen'),
      'UserItemGalleryScreen',
    ),
  },
  UserItemLabel: {
    component: lazyScreen(() => import('@/pages/label/UserItemLabelScreen'), 'UserItemLabelScreen'),
  },
  WebView: {
    component: lazyScreen(() => import('@/components/web-page/WebViewScreen'), 'WebViewScreen'),
  },
}

/** The screens beside the app itself. */
export const outerScreens: { [K in Exclude<keyof OuterParams, 'App'>]?: ComponentType } = {
  SignIn: lazyScreen(() => import('@/pages/account/LoginScreen'), 'LoginScreen'),
  Register: lazyScreen(() => import('@/pages/account/RegisterScreen'), 'RegisterScreen'),
  ForgotPassword: lazyScreen(
    () => import('@/pages/account/ForgotPasswordScreen'),
    'ForgotPasswordScreen',
  ),
  EmailResetPassword: lazyScreen(
    () => import('@/pages/account/EmailResetPasswordScreen'),
    'EmailResetPasswordScreen',
  ),
  Feedback: lazyScreen(() => import('@/pages/person/FeedbackScreen'), 'FeedbackScreen'),
}

/** The first screen of the app. */
export const HomeTab = lazyScreen(() => import('@/pages/home/HomeScreen'), 'HomeScreen')
export const CalendarTab = lazyScreen(
  () => import('@/pages/calendar/CalendarScreen'),
  'CalendarScreen',
)
export const PersonTab = lazyScreen(() => import('@/pages/person/PersonCenter'), 'PersonCenter')
