import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useOwnWords } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import { CommonHeader } from '@/kit/CommonHeader'
import { GlassLayer, useGlassSurface } from '@/kit/Glass'
import { IconButton } from '@/kit/IconButton'
import { Image } from '@/kit/Image'
import { EmptyView } from '@/kit/lists/EmptyView'
import { LazyPlaceholder } from '@/kit/lists/LazyPlaceholder'
import { PageMessage } from '@/kit/PageMessage'
import { Text } from '@/kit/Text'
import { WebPage } from '@/kit/web-page/WebPage'
import { createStyles } from '@/theme/styles'
import { Chapter, Specimen } from './Specimen'
import { PHOTOS, SENTENCE, TITLES } from './samples'

const WEB_PAGE = `data:text/html,${encodeURIComponent(`<body style="margin:0;height:100vh;background:url('${PHOTOS.wide}') center/cover">`)}`

/** What a page is made of, and what stands in its place. */
export function PageShowcase() {
  const styles = useStyles()
  const t = useText()
  const say = useOwnWords()
  return (
    <Chapter>
      <Headers />
      <Specimen
        name="Glass"
        about={{
          en: 'Ground for bars that float over a page',
          zh_cn: '悬浮在页面上方的操作条的底面',
          zh_tw: '懸浮在頁面上方的操作列的底面',
        }}
        ground="edge"
      >
        <Image source={{ uri: PHOTOS.wide }} style={styles.banner} />
        <FloatingBar />
      </Specimen>
      <Specimen
        name="EmptyView, LazyPlaceholder, Loading"
        about={{
          en: 'Nothing here, or not yet',
          zh_cn: '没有内容，或内容尚未就绪',
          zh_tw: '沒有內容，或內容尚未就緒',
        }}
      >
        <EmptyView />
        <View style={styles.loading}>
          <LazyPlaceholder />
        </View>
      </Specimen>
      <Specimen
        name="PageMessage"
        about={{
          en: 'In the place of a page that cannot be shown',
          zh_cn: '页面无法显示时的说明',
          zh_tw: '頁面無法顯示時的說明',
        }}
        ground="edge"
      >
        <PageMessage
          icon="alert-circle-outline"
          title={t('shared_list_load_fail')}
          message={say(SENTENCE)}
          testID="message"
        >
          <Button kind="secondary" title={t('loading_again')} />
        </PageMessage>
      </Specimen>
      <Specimen
        name="WebView"
        about={{
          en: 'A page of the web under the app’s header',
          zh_cn: '在应用标题栏下显示的网页',
          zh_tw: '在應用程式標題列下顯示的網頁',
        }}
        ground="edge"
      >
        <View style={styles.web}>
          <WebPage url={WEB_PAGE} />
        </View>
      </Specimen>
    </Chapter>
  )
}

function Headers() {
  const styles = useStyles()
  const t = useText()
  const say = useOwnWords()
  const more = (color?: string) => (
    <IconButton name="dots-horizontal" accessibilityLabel={t('edit')} color={color} />
  )
  return (
    <Specimen
      name="CommonHeader"
      about={{
        en: 'Follows the theme, or the page that it lies over',
        zh_cn: '跟随主题，或与其下方的页面相配',
        zh_tw: '跟隨主題，或與其下方的頁面相配',
      }}
      ground="edge"
    >
      <CommonHeader title={say(TITLES.short)} />
      <CommonHeader title={say(TITLES.long)} placement="center" rightComponent={more()} />
      <CommonHeader
        title={say(TITLES.other)}
        placement="center"
        rightComponent={more('#fff')}
        theme="dark"
      />
      <View>
        <Image source={{ uri: PHOTOS.upright }} style={styles.banner} />
        <View style={styles.overBanner}>
          <CommonHeader
            title={say(TITLES.other)}
            theme="transparent"
            rightComponent={more('#fff')}
          />
        </View>
      </View>
    </Specimen>
  )
}

function FloatingBar() {
  const styles = useStyles()
  const say = useOwnWords()
  const glass = useGlassSurface(25, 0.85)
  return (
    <View style={styles.bar}>
      <GlassLayer glass={glass} />
      <Text numberOfLines={1}>{say(TITLES.other)}</Text>
    </View>
  )
}

const useStyles = createStyles(() => ({
  banner: { width: '100%', height: 160 },
  overBanner: { position: 'absolute', left: 0, right: 0, top: 0 },
  bar: {
    position: 'absolute',
    left: 16,
    right: 16,
    bottom: 16,
    height: 50,
    justifyContent: 'center',
    paddingHorizontal: 20,
  },
  loading: { height: 80 },
  web: { height: 280 },
}))
