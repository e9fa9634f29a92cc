import { APP_SITE_URL, SHARE_LOGO_URL } from '@/constants/settings'
import { shareToSession } from '@/services/wechat'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'

/** Sends a friend in WeChat the way to the app. */
export function invite(): void {
  const { share_title, share_desc, share_url } = store.get(userConfigAtom).share ?? {}
  shareToSession({
    type: 'news',
    title: share_title || 'Nomra',
    description: share_desc || 'Nomra',
    thumbImageUrl: SHARE_LOGO_URL,
    webpageUrl: share_url || APP_SITE_URL,
  }).catch((error: unknown) => {
    // Whoever turns back in WeChat knows it.
    console.warn('[invitation]:', error)
  })
}
