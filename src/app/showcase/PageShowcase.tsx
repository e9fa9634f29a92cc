import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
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
import { PHOTOS } from './samples'

const WEB_PAGE = `data:text/html,${encodeURIComponent(`<body style="margin:0;height:100vh;background:url('${PHOTOS.wide}') center/cover">`)}`

/** What a page is made of, and what stands in its place. */
export function PageShowcase() {
  const styles = useStyles()
  const t = useText()
  return (
    <Chapter>
      <Headers />
      <Specimen name="Glass" about="showcase_about_glass" ground="edge">
        <Image source={{ uri: PHOTOS.wide }} style={styles.banner} />
        <FloatingBar />
      </Specimen>
      <Specimen name="EmptyView, LazyPlaceholder, Loading" about="showcase_about_empty">
        <EmptyView />
        <View style={styles.loading}>
          <LazyPlaceholder />
        </View>
      </Specimen>
      <Specimen name="PageMessage" about="showcase_about_page_message" ground="edge">
        <PageMessage
          icon="alert-circle-outline"
          title={t('shared_list_load_fail')}
          message={t('showcase_sentence')}
          testID="message"
        >
          <Button kind="secondary" title={t('loading_again')} />
        </PageMessage>
      </Specimen>
      <Specimen name="WebView" about="showcase_about_web_page" ground="edge">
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
  const more = (color?: string) => (
    <IconButton name="dots-horizontal" accessibilityLabel={t('edit')} color={color} />
  )
  return (
    <Specimen name="CommonHeader" about="showcase_about_header" ground="edge">
      <CommonHeader title={t('showcase_title_short')} />
      <CommonHeader title={t('showcase_title_long')} placement="center" rightComponent={more()} />
      <CommonHeader
        title={t('showcase_title_other')}
        placement="center"
        rightComponent={more('#fff')}
        theme="dark"
      />
      <View>
        <Image source={{ uri: PHOTOS.upright }} style={styles.banner} />
        <View style={styles.overBanner}>
          <CommonHeader
            title={t('showcase_title_other')}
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
  const t = useText()
  const glass = useGlassSurface(25, 0.85)
  return (
    <View style={styles.bar}>
      <GlassLayer glass={glass} />
      <Text numberOfLines={1}>{t('showcase_title_other')}</Text>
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
