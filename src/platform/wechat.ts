import { device } from './device'
import { nativeModule } from './native-module'

/** What the SDK calls a picture in a file. */
export const FILE_PICTURE = device.os === 'ios' ? 'imageResource' : 'imageFile'

/** What WeChat says when the user comes back from it; `errCode` 0 means done. */
export interface WechatAnswer {
  errCode: number
  errStr?: string | null
  /** Of an authorisation: what the server exchanges for the user's identity. */
  code?: string
}

export interface WechatPicture {
  title?: string
  description?: string
  /** A web address, the name of one of the app's resources or the path of a file. */
  imageUrl: string
}

export interface WechatPage {
  title?: string
  description?: string
  thumbImageUrl?: string
  webpageUrl: string
}

/** 0 a chat, 1 the timeline. */
export type WechatScene = 0 | 1

/** Each request that opens WeChat resolves with its next answer of that kind. */
interface WechatModule {
  registerApp(appId: string, universalLink: string): Promise<boolean>
  isWXAppInstalled(): Promise<boolean>
  sendAuthRequest(scope: string, state: string): Promise<WechatAnswer>
  shareImage(picture: WechatPicture, scene: WechatScene): Promise<WechatAnswer>
  shareWebpage(page: WechatPage, scene: WechatScene): Promise<WechatAnswer>
  openMiniProgram(id: string, type: number, path: string): Promise<WechatAnswer>
}

/** The WeChat SDK; null where the device has none. */
export const WeChat = nativeModule<WechatModule>('WeChat')
