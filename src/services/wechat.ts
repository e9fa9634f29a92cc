import { pictureInFile } from '@/platform/picture-source'
import {
  FILE_PICTURE,
  WeChat,
  type WechatAnswer,
  type WechatPage,
  type WechatPicture,
  type WechatScene,
} from '@/platform/wechat'

/** WeChat has refused, or the user has gone back without an answer. */
class WechatError extends Error {
  readonly code: number

  constructor({ errCode, errStr }: WechatAnswer) {
    super(errStr || String(errCode))
    this.name = 'WechatError'
    this.code = errCode
  }
}

const MISSING: WechatAnswer = { errCode: -1, errStr: 'this device has no WeChat' }

function sdk(): NonNullable<typeof WeChat> {
  if (!WeChat) throw new WechatError(MISSING)
  return WeChat
}

let registered = false

/**
 * Registers the app with WeChat, once for each start. It may only happen after the user has agreed
 * to the privacy policy; until then WeChat counts as missing.
 */
export async function registerApp(appId: string, universalLink: string): Promise<boolean> {
  const wechat = sdk()
  if (registered) return true
  registered = true
  return wechat.registerApp(appId, universalLink)
}

export async function isWXAppInstalled(): Promise<boolean> {
  if (!registered || !WeChat) return false
  return WeChat.isWXAppInstalled()
}

async function expectDone(asking: Promise<WechatAnswer>): Promise<WechatAnswer> {
  const answer = await asking
  if (answer.errCode !== 0) throw new WechatError(answer)
  return answer
}

/** Asks the user, in WeChat, to let the app know them; the answer's `code` goes to the server. */
export const sendAuthRequest = async (scope: string, state: string): Promise<WechatAnswer> =>
  expectDone(sdk().sendAuthRequest(scope, state))

type WechatMessage =
  | ({ type: 'imageUrl' | 'imageResource' | 'imageFile' } & WechatPicture)
  | ({ type: 'news' } & WechatPage)

const share = async (message: WechatMessage, scene: WechatScene): Promise<WechatAnswer> =>
  expectDone(
    message.type === 'news' ? sdk().shareWebpage(message, scene) : sdk().shareImage(message, scene),
  )

export const shareToSession = (message: WechatMessage): Promise<WechatAnswer> => share(message, 0)

export const shareToTimeline = (message: WechatMessage): Promise<WechatAnswer> => share(message, 1)

/** Sends a picture among the app's own files. */
export const sharePicture = async (
  path: string,
  title: string | undefined,
  scene: WechatScene,
): Promise<WechatAnswer> =>
  share({ type: FILE_PICTURE, title, description: '', imageUrl: await pictureInFile(path) }, scene)

export const openMiniProgram = async (program: {
  id: string
  /** 0: the released version. */
  type: number
  path: string
}): Promise<WechatAnswer> =>
  expectDone(sdk().openMiniProgram(program.id, program.type, program.path))
