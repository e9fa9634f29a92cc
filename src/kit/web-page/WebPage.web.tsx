import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Loading } from '@/kit/Loading'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { openLink } from '@/platform/links'
import { createStyles, useTheme } from '@/theme/styles'
import type { WebPageProps } from './WebPage'

const ALLOWED = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'

/** Another site keeps its own rights in the frame; an address of the app's own site gets none. */
const sandboxFor = (url: string): string =>
  URL.parse(url, window.location.href)?.origin === window.location.origin
    ? ALLOWED
    : `${ALLOWED} allow-same-origin`

/** An isolated page such as the app may frame other sites only without their cookies. */
const WITHOUT_COOKIES = { credentialless: 'true' }

export function WebPage({ url }: WebPageProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const [loading, setLoading] = useState(true)
  return (
    <View style={styles.page}>
      <View style={styles.frame}>
        <iframe
          {...WITHOUT_COOKIES}
          title={url}
          src={url}
          sandbox={sandboxFor(url)}
          referrerPolicy="no-referrer"
          onLoad={() => setLoading(false)}
          style={{ border: 0, width: '100%', height: '100%', background: '#fff' }}
          data-testid="web-page"
        />
        {loading && (
          <View style={[StyleSheet.absoluteFill, styles.cover]}>
            <Loading />
          </View>
        )}
      </View>
      {/* A browser does not tell that a site refuses to be framed. */}
      <Press
        style={styles.link}
        onPress={() => openLink(url)}
        accessibilityRole="link"
        testID="web-page-new-tab"
      >
        <Text style={styles.linkText}>{t('web_page_new_tab')}</Text>
        <Icon name="open-in-new" size={18} color={colors.brandText} />
      </Press>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  frame: { flex: 1 },
  cover: { backgroundColor: colors.pageBackground },
  link: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.entryLine,
  },
  linkText: { ...fonts.subtitle, color: colors.brandText },
}))
