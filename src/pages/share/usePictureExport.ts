import { type TextKey, useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { useAlone } from '@/kit/useAlone'
import { saveToLibrary } from '@/platform/photo-library'
import type { WechatScene } from '@/platform/wechat'
import { isWXAppInstalled, sharePicture } from '@/services/wechat'
import { showMsg, whileLoading } from '@/utils/toast'

interface SharedPicture {
  /** Makes the picture; answers its path. */
  capture: () => Promise<string>
  /** Says what it shows, for its file. */
  name: string
  /** What WeChat is told. */
  title?: string
}

export interface PictureExport {
  onSave: () => void
  onWxChat: () => void
  onWxTimeline: () => void
}

/** Covers that keep coming one by one can take their time. */
const LONGEST_MS = 10 * 60_000

/** The ways out of the app for a picture. Each ends with a message. */
export function usePictureExport({ capture, name, title }: SharedPicture): PictureExport {
  const t = useText()
  const { alone } = useAlone()
  const run = (work: () => Promise<void>, failure: TextKey) => () =>
    void alone(() =>
      whileLoading(
        async () => {
          try {
            await work()
          } catch (error) {
            tellFailure('poster', error, failure)
          }
        },
        { text: '生成中...', longest: LONGEST_MS },
      ),
    )

  const save = async () => {
    await saveToLibrary(await capture(), name)
    showMsg(t('save_success'))
  }
  const send = async (scene: WechatScene, missing: string) => {
    const path = await capture()
    if (!(await isWXAppInstalled())) {
      showMsg(missing)
      return
    }
    // Who stays in WeChat never answers; that holds up nothing here.
    sharePicture(path, title, scene).then(
      () => showMsg(t('share_success')),
      () => showMsg(t('share_failed')),
    )
  }

  return {
    onSave: run(save, 'save_failed'),
    onWxChat: run(() => send(0, '抱歉，未检测到微信'), 'share_failed'),
    onWxTimeline: run(() => send(1, t('wx_not_support')), 'share_failed'),
  }
}
