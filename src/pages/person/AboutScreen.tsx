/*
 * Shows the app's name, version and purpose above a list of rows that lead to its contact page,
 * its documents and its software list. The contact row navigates to another screen, while the
 * others open overlays that stay mounted beside the scroll view and appear through local state.
 * One modal serves both documents, so a tap first picks the document and then makes the modal
 * visible.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { HAS_CONTACT } from '@/constants/settings'
import { useText } from '@/i18n/i18n'
import { Logo } from '@/kit/Logo'
import { DOCUMENT_TYPE, type DocumentType } from '@/kit/policy/PolicyDocument'
import { PolicyDocumentModal } from '@/kit/policy/PolicyDocumentModal'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { appVersion } from '@/platform/app-version'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { SoftwareSheet } from './SoftwareSheet'

/** What the app is for, who makes it, and its documents. */
export function AboutScreen() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  // Closing clears only `reading`, so the modal keeps its document while it goes away. The initial
  // value merely fills the prop until the first tap.
  const [document, setDocument] = useState<DocumentType>(DOCUMENT_TYPE.PRIVACY)
  const [reading, setReading] = useState(false)
  const [showsSoftware, showSoftware] = useState(false)
  // Returns a handler instead of acting at once, so calling `read(DOCUMENT_TYPE.PRIVACY)` while
  // rendering changes nothing. React batches both updates of a press, so the modal does not open
  // on the document read before.
  const read = (type: DocumentType) => () => {
    setDocument(type)
    setReading(true)
  }
  // A version of 1.2.0 is shown as v1.2.0. Without a version the whole line is left out, so no
  // lone "v" stands under the name.
  const version = appVersion()
  return (
    <Screen title={t('about')} ground="soft" testID="about">
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <View style={styles.app}>
          <Logo size={80} />
          <Text style={styles.name}>Nomra</Text>
          {version && (
            <Text style={styles.version} testID="about-version">
              v{version}
            </Text>
          )}
        </View>
        <View style={styles.card}>
          <Text style={styles.text}>{t('about_purpose')}</Text>
          <Text style={styles.text}>{t('about_maker')}</Text>
        </View>
        <SettingGroup>
          {HAS_CONTACT && (
            <SettingRow
              icon="comment-processing-outline"
              title={t('setting_contact')}
              onPress={() => navigation.navigate('Feedback')}
              testID="about-contact"
            />
          )}
          <SettingRow
            icon="shield-check-outline"
            title={t('about_privacy_policy_check')}
            onPress={read(DOCUMENT_TYPE.PRIVACY)}
            testID="about-privacy"
          />
          <SettingRow
            icon="file-document-outline"
            title={t('about_user_agreement_check')}
            onPress={read(DOCUMENT_TYPE.AGREEMENT)}
            testID="about-agreement"
          />
          <SettingRow
            icon="code-tags"
            title={t('about_software')}
            onPress={() => showSoftware(true)}
            testID="about-software"
          />
        </SettingGroup>
      </ScrollView>
      <PolicyDocumentModal visible={reading} type={document} onClose={() => setReading(false)} />
      <SoftwareSheet
        title={t('about_software')}
        visible={showsSoftware}
        close={() => showSoftware(false)}
      />
    </Screen>
  )
}

/**
 * The body text's line height grows with the theme's font: a size of 16 gives 25.6. The `?? 0` is
 * there because the size is optional in the type, and keeps the product from becoming NaN.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 24, padding: 16 },
  app: { alignItems: 'center', gap: 4, paddingTop: 8 },
  name: { ...fonts.h2, fontWeight: '700', marginTop: 8 },
  version: { ...fonts.subtitle, color: colors.quietText },
  card: { gap: 12, padding: 16, borderRadius: 14, backgroundColor: colors.card },
  text: { ...fonts.title, lineHeight: (fonts.title.fontSize ?? 0) * 1.6 },
}))
