import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { CommonHeader } from '@/kit/CommonHeader'
import { Logo } from '@/kit/Logo'
import { DOCUMENT_TYPE, type DocumentType } from '@/kit/policy/PolicyDocument'
import { PolicyDocumentModal } from '@/kit/policy/PolicyDocumentModal'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { appVersion } from '@/platform/app-version'
import { createStyles, useTheme } from '@/theme/styles'
import { hasRoute, navigation } from '@/utils/navigation'
import { SoftwareSheet } from './SoftwareSheet'

const PURPOSE: Words = {
  en: 'Nomra helps you keep a record of the books you read and the films you watch. Keeping a record also brings a quiet understanding with friends who love the same things.',
  zh_cn:
    'Nomra 帮你记录读过的书、看过的电影。记录不只是留下痕迹，也让志同道合的朋友多一份不必言说的默契。',
  zh_tw:
    'Nomra 幫你記錄讀過的書、看過的電影。記錄不只是留下痕跡，也讓志同道合的朋友多一份不必言說的默契。',
}
const MAKER: Words = {
  en: 'The app is made by an independent developer. Your feedback and ideas are always welcome.',
  zh_cn: '这个应用由一位独立开发者制作，欢迎随时反馈与交流。',
  zh_tw: '這個應用程式由一位獨立開發者製作，歡迎隨時回饋與交流。',
}
const SOFTWARE: Words = { en: 'Open-source software', zh_cn: '开源软件', zh_tw: '開源軟體' }

/** What the app is for, who makes it, and its documents. */
export function AboutScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const say = useOwnWords()
  const { bottom } = useSafeAreaInsets()
  const [document, setDocument] = useState<DocumentType>(DOCUMENT_TYPE.PRIVACY)
  const [reading, setReading] = useState(false)
  const [showsSoftware, showSoftware] = useState(false)
  const read = (type: DocumentType) => () => {
    setDocument(type)
    setReading(true)
  }
  const version = appVersion()
  return (
    <View style={styles.page} testID="about">
      <CommonHeader title={t('about')} backgroundColor={colors.background} />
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
          <Text style={styles.text}>{say(PURPOSE)}</Text>
          <Text style={styles.text}>{say(MAKER)}</Text>
        </View>
        <SettingGroup>
          {hasRoute('Feedback') && (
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
            title={say(SOFTWARE)}
            onPress={() => showSoftware(true)}
            testID="about-software"
          />
        </SettingGroup>
      </ScrollView>
      <PolicyDocumentModal visible={reading} type={document} onClose={() => setReading(false)} />
      <SoftwareSheet
        title={say(SOFTWARE)}
        visible={showsSoftware}
        close={() => showSoftware(false)}
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  content: { gap: 24, padding: 16 },
  app: { alignItems: 'center', gap: 4, paddingTop: 8 },
  name: { ...fonts.h2, fontWeight: '700', marginTop: 8 },
  version: { ...fonts.subtitle, color: colors.quietText },
  card: { gap: 12, padding: 16, borderRadius: 14, backgroundColor: colors.card },
  text: { ...fonts.title, lineHeight: (fonts.title.fontSize ?? 0) * 1.6 },
}))
