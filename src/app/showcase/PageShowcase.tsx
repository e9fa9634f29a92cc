/*
 * Shows the parts that frame a page or stand in for it: headers, a glass bar, placeholders, a
 * message and a web page. Photos serve as the ground wherever a part is meant to float over
 * content. Headers and FloatingBar are components of their own, and the latter calls the hook for
 * its glass surface itself. None of them holds state.
 */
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
import { LONG_TITLE, OTHER_TITLE, PHOTOS, SENTENCE, TITLE } from './samples'

/**
 * The whole page lies in the address, so encodeURIComponent is needed: a bare # would begin a
 * fragment and cut the page off, and a bare % could be read as an escape. The photo's address
 * stands in single quotes inside a double-quoted attribute, so it must contain neither kind of
 * quote. No margin and a height of 100vh let the photo fill the view.
 */
const WEB_PAGE = `data:text/html,${encodeURIComponent(`<body style="margin:0;height:100vh;background:url('${PHOTOS.wide}') center/cover">`)}`

/** What a page is made of, and what stands in its place. */
export function PageShowcase() {
  const styles = useStyles()
  const t = useText()
  return (
    <Chapter>
      <Headers />
      <Specimen name="Glass" about="Ground for bars that float over a page" ground="edge">
        <Image source={{ uri: PHOTOS.wide }} style={styles.banner} />
        <FloatingBar />
      </Specimen>
      <Specimen name="EmptyView, LazyPlaceholder, Loading" about="Nothing here, or not yet">
        <EmptyView />
        <View style={styles.loading}>
          <LazyPlaceholder />
        </View>
      </Specimen>
      <Specimen
        name="PageMessage"
        about="In the place of a page that cannot be shown"
        ground="edge"
      >
        <PageMessage
          icon="alert-circle-outline"
          title={t('shared_list_load_fail')}
          message={SENTENCE}
          testID="message"
        >
          <Button kind="secondary" title={t('loading_again')} />
        </PageMessage>
      </Specimen>
      <Specimen name="WebView" about="A page of the web under the app’s header" ground="edge">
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
  // Makes a new button for each header. Without an argument, color is passed as undefined; the
  // headers with the dark and the transparent theme ask for white.
  const more = (color?: string) => (
    <IconButton name="dots-horizontal" accessibilityLabel={t('edit')} color={color} />
  )
  return (
    <Specimen
      name="CommonHeader"
      about="Follows the theme, or the page that it lies over"
      ground="edge"
    >
      <CommonHeader title={TITLE} />
      <CommonHeader title={LONG_TITLE} placement="center" rightComponent={more()} />
      <CommonHeader
        title={OTHER_TITLE}
        placement="center"
        rightComponent={more('#fff')}
        theme="dark"
      />
      <View>
        <Image source={{ uri: PHOTOS.upright }} style={styles.banner} />
        <View style={styles.overBanner}>
          <CommonHeader title={OTHER_TITLE} theme="transparent" rightComponent={more('#fff')} />
        </View>
      </View>
    </Specimen>
  )
}

/**
 * GlassLayer comes before the text because later siblings are drawn over earlier ones; the other
 * way round it would cover the title. For the same reason the bar itself follows the banner in its
 * specimen.
 */
function FloatingBar() {
  const styles = useStyles()
  const glass = useGlassSurface(25, 0.85)
  return (
    <View style={styles.bar}>
      <GlassLayer glass={glass} />
      <Text numberOfLines={1}>{OTHER_TITLE}</Text>
    </View>
  )
}

/**
 * The absolute styles take a part out of the layout, so it lies over the photo and adds no height.
 * The header over the banner is placed against the View that wraps both, since a View is
 * positioned by default; without that wrapper it would move to the top of an outer container. The
 * fixed height of web gives the page inside a definite space to fill.
 */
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
