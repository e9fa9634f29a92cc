/*
 * Types what navigation hands to each screen. The lists nest as the navigators do: OuterParams
 * holds RootParams under App, and RootParams holds TabParams under Main. Some pickers are told the
 * caller's route name, and what was picked comes back in the caller's own parameters, as
 * callbackData or as members such as labels and channels. AllParams joins the three lists and
 * becomes React Navigation's global parameter list, so route names and parameters are checked
 * without annotations at each call.
 */
import type { NavigatorScreenParams } from '@react-navigation/native'
import type { KnownNote, KnownWork } from './community'
import type { HeadTab, HeadTabFilter } from './head-tab'
import type { ItemType, TypeKey } from './item'
import type { PublicRank } from './platform'
import type { DriveLink, LabelRef, TimeInfoRound, UserItem } from './record'
import type { CatalogueDetail, PreviewWork } from './search'
import type { ShareRouteParams } from './share'
import type { SharedListHead, SharedListItem, SharedListMember } from './shared-list'

/** Screens that pick something return to the caller and merge their result into its parameters. */
type Picked<T> = { callbackData?: T }

/** The screens to which works of the record can be picked. */
type WorksCaller =
  | 'RankingList'
  | 'RankingLabelList'
  | 'ChannelEdit'
  | 'FeedInput'
  | 'SharedListManage'
  | 'TicketEdit'

/** A cover that was chosen; the photo is there when its file is still to be uploaded. */
export interface PickedCover {
  uri: string
  photo?: { path: string; filename?: string; size?: number; width?: number; height?: number }
}

/** What a record is read or watched on. */
interface SelectedChannel {
  label: string
  /** A channel row's id, or the value of a built-in channel. */
  value: string
}

/** What the user has chosen for a record; each picker hands its part back to the form that asked. */
export interface PickedSettings {
  labels?: LabelRef[]
  lists?: LabelRef[]
  channels?: SelectedChannel[]
}

interface ListRef {
  id: string
  content: string
  items?: { id: string }[]
}

/** The caller's list comes back as it was; what is in it cannot be picked again. */
type PickingList = ListRef | { listId: string; title: string; items?: { id: string }[] }

/** The calling route, one list of choices, and whatever else the caller wants back. */
interface LabelCallback {
  /**
   * Label is typed to return to these three screens alone; a further caller has to be listed here
   * and must accept the picked part in its own parameters.
   */
  route: 'ItemDetail' | 'RecordViewSetting' | 'FeedInput'
  labels?: LabelRef[]
  ranks?: LabelRef[]
  mode?: string
  selectLabelTab?: string
}

/**
 * Main and FeedInput both take this, the same two screens that Scanner can name in "from". Every
 * member is optional, so a reader can rely on none of them.
 */
interface ScanData {
  txt?: string
  code?: string
  type?: string
}

export type TabParams = {
  Home: undefined
  Community: undefined
  Calendar: undefined
  Person: undefined
}

/**
 * What follows a name sets how it is opened: plain undefined takes no parameters, a union with
 * undefined may go without them, and an object alone must be given. It stays a type alias because
 * React Navigation expects an index signature, which an interface does not get implicitly.
 */
export type RootParams = {
  /**
   * Partial lifts the duty to name a tab, so a scan result can be passed alone, as in { scanData:
   * { code: 'x' } }.
   */
  Main: (Partial<NavigatorScreenParams<TabParams>> & { scanData?: ScanData }) | undefined
  Search: { initialQuery?: string } | undefined
  SearchSetting: undefined
  /**
   * Each route in WorksCaller accepts UserItem[] as callbackData here; a route added there needs
   * Picked<UserItem[]> in this list too.
   */
  SearchLocal: { originRoute: WorksCaller; ranking?: PickingList; filter?: HeadTabFilter }
  LabelEdit: { type?: 'item' | 'ranking' } | undefined
  GroupEdit: undefined
  Label: { callback: LabelCallback }
  LabelTopic: { topic: LabelRef }
  UserItemLabel: { id: string; label?: string; content: string }
  RankingLabel: { tab?: 'rank' | 'label' } | undefined
  RankingList: { ranking: ListRef } & Picked<UserItem[]>
  RankingLabelList: {
    ranking: ListRef
    itemList: { id: string }[]
    feedList: { id: string }[]
  } & Picked<UserItem[]>
  FeedLabelList: { ranking: ListRef; feedList: { id: string }[] }
  FavoriteRank: undefined
  ChannelList: undefined
  ChannelEdit: { ranking: ListRef } & Picked<UserItem[]>
  ChannelSearch: { channels: SelectedChannel[] }
  /**
   * Nothing forces a caller to say which work is meant: item, itemId and feedId are all optional,
   * and so are the parameters as a whole.
   */
  ItemDetail:
    | (PickedSettings & {
        item?: PreviewWork & { detail?: CatalogueDetail }
        mode?: 'todo' | 'doing' | 'done'
        edit?: boolean
        itemId?: string
        feedId?: string
        fileInfo?: DriveLink | null
      })
    | undefined
  UserItemEdit:
    | {
        itemId?: string
        detail?: CatalogueDetail
        itemType?: TypeKey | ItemType
        pickedCover?: PickedCover
        itemDesc?: string
        itemPage?: number
        itemEpisodes?: number
        itemDuration?: number
      }
    | undefined
  /**
   * The literal true makes the caller state that it is a draft; false or a missing value does not
   * compile.
   */
  UserItemGallery: { id: string; draft: true; coverTitle?: string }
  /**
   * The type does not tie stepIndex to the kind "step", so it may be missing there as well.
   */
  StepInfo: {
    item: { id: string; type: ItemType }
    step: { time: string; index: number; type: 'stime' | 'etime' | 'step'; stepIndex?: number }
    timeInfo: TimeInfoRound[]
  }
  UserItem: { item: string; mode?: ItemType }
  AliPanExplore: {
    key: string
    title?: string
    driveId?: string
    parentFileId?: string
    idPath?: string
    filePath?: string
    /**
     * The intersection drops the undefined half of ItemDetail's parameters, since nothing is an
     * object and undefined at once. What remains is the route together with all that ItemDetail
     * accepts.
     */
    callback?: { route: 'ItemDetail' } & RootParams['ItemDetail']
  }
  Player: {
    itemId?: string
    driveId: string
    fileId: string
    playCursor?: string | number
    season?: number
    episode?: number
  }
  AliPanVideo: undefined
  /**
   * Two pickers answer here in different shapes: an object with labels, or an array of works.
   * Array.isArray tells them apart before either is read.
   */
  FeedInput:
    | ({
        mode?: string
        itemId?: string
        feedId?: string
        value?: string
        scanData?: ScanData
      } & Picked<{ route: string; mode?: string; labels: LabelRef[] } | UserItem[]>)
    | undefined
  LocalFeedList: { start?: number; end?: number; title?: string } | undefined
  RecordFilterScreen: (Partial<HeadTab> & { filterType?: string }) | undefined
  ItemViewSetting: undefined
  /** A tab as its editor hands it back, and the labels picked for tabs, by the tabs' keys. */
  RecordViewSetting: { tab?: HeadTab; labels?: Record<string, LabelRef[]> } | undefined
  PersonItem:
    | {
        type?: string
        mode?: string
        year?: number
        /**
         * "unset" differs from a missing member, so the two can be told apart.
         */
        thumb?: 'unset' | number
        shia?: number
        label?: string
        channel?: string
        group?: string
        recommendMode?: boolean
      }
    | undefined
  PersonCenter: undefined
  ResetAvatar: undefined
  ResetNickname: undefined
  ResetPassword: undefined
  ResetPhone: undefined
  ResetWx: undefined
  ResetHuawei: undefined
  ResetApple: undefined
  QrScan: undefined
  QrConfirm: { ticket: string; clientIp?: string; clientUa?: string; expiresIn?: number }
  About: undefined
  Address: undefined
  Comment: { feed: { id: string; owner: string; nickname: string }; focus?: boolean }
  Follow: { mode?: number } | undefined
  FollowSearch: undefined
  Message: { unreadCount?: number } | undefined
  DiscoverAccounts: undefined
  PlatformAccount: { id: string }
  CommunityRank: undefined
  SharedListDetail: { listId: string }
  /**
   * The ranking itself is the parameter object; it is not wrapped in a member.
   */
  RankDetail: PublicRank
  /** Without a list it makes a new one. */
  SharedListEdit:
    | { list: SharedListHead; items: SharedListItem[]; members: SharedListMember[] }
    | undefined
  SharedListManage: {
    ranking: { listId: string; title: string }
    items: SharedListItem[]
  } & Picked<UserItem[]>
  SharedListMembers: { listId: string; owner: string }
  Feed: { feed: KnownNote; item?: KnownWork }
  Complaint: { feed: string; user?: string }
  UserInfo: { id: string; info?: { avatar?: string } }
  UserFeed: { item: { objectId: string; avatar: string; nickname: string } }
  Chase: { id: string }
  Charts: undefined
  MonthlyList: {
    year: number
    month: number
    kind: 'new' | 'doing' | 'done' | 'progress'
    mode?: TypeKey
  }
  WidgetSetting: undefined
  Scanner: { mode?: 0 | 1; from?: 'Main' | 'FeedInput' } | undefined
  Ticket: undefined
  TicketEdit: ({ id?: string; itemId?: string } & Picked<UserItem[]>) | undefined
  TicketView: { id?: string; itemId?: string }
  DoubanSyncSetting: undefined
  LetterboxdSyncSetting: undefined
  WereadSyncSetting: undefined
  Share: ShareRouteParams
  DataManageSetting: undefined
  Deliver: undefined
  FontSetting: undefined
  PersonSetting: undefined
  CalendarSetting: undefined
  ScreenViewSetting: undefined
  TimeZoneSetting: undefined
  ImagePreview: { initIndex: number; photos: string[] }
  WebView: { url: string; title?: string }
}

/**
 * A screen inside App is reached through it, for example with { screen: 'Search', params: {
 * initialQuery: 'x' } }.
 */
export type OuterParams = {
  App: NavigatorScreenParams<RootParams> | undefined
  SignIn: undefined
  Register: undefined
  ForgotPassword: undefined
  EmailResetPassword: undefined
  EmailBinding: undefined
  Feedback: undefined
}

/**
 * Names must stay unique across the three lists. One that stood in two of them would get the
 * intersection of both parameter types, and an object with undefined gives never.
 */
export type AllParams = OuterParams & RootParams & TabParams
export type RouteName = keyof AllParams

/**
 * This augments the library's own namespace, which works only while the file is a module, that is,
 * has an import or export at its top level.
 */
declare global {
  namespace ReactNavigation {
    interface RootParamList extends AllParams {}
  }
}
