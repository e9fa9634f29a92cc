/*
 * Draws a legal document from the text that `usePolicyText` loads for the current language.
 * Loading and failure each return early, so the last part can read the fields of a finished text.
 * The constants also serve the dialogs, which take their default document and titles from them.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Loading } from '@/kit/Loading'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { usePolicyText } from './usePolicyText'

export const DOCUMENT_TYPE = { PRIVACY: 'privacy', AGREEMENT: 'agreement' } as const

export type DocumentType = (typeof DOCUMENT_TYPE)[keyof typeof DOCUMENT_TYPE]

/**
 * Translation keys, looked up by a `DocumentType`.
 */
export const DOCUMENT_TITLES = {
  privacy: 'policy_privacy_title',
  agreement: 'policy_user_agreement_title',
} as const

/** One of the two legal documents; whoever shows it makes it scroll. */
export function PolicyDocument({ type = DOCUMENT_TYPE.PRIVACY }: { type?: DocumentType }) {
  const styles = useStyles()
  const t = useText()
  const { text, load } = usePolicyText()

  if (text === null) {
    return (
      <View style={styles.place}>
        <Loading />
      </View>
    )
  }
  if (text === 'failed') {
    // The button calls `load`, which sets the text back to null, so `Loading` shows again during
    // the new attempt.
    return (
      <View style={styles.place}>
        <Text style={styles.date}>{t('policy_failed')}</Text>
        <Button kind="secondary" title={t('try_again')} onPress={load} testID="policy-retry" />
      </View>
    )
  }
  // Each section is cut at `**`, which leaves the emphasised pieces at odd indexes: `a **b** c`
  // gives three pieces, and only `b`, at index 1, is bold. A section that opens with `**` yields
  // an empty piece 0, which keeps the count right.
  return (
    <View style={styles.document} testID={`policy-${type}`}>
      <Text style={styles.title} accessibilityRole="header">
        {t(DOCUMENT_TITLES[type])}
      </Text>
      <View style={styles.dates}>
        <Text style={styles.date}>{text.effective}</Text>
        <Text style={styles.date}>{text.updated[type]}</Text>
      </View>
      {text[type].map((section) => (
        <Text key={section} style={styles.section} selectable>
          {section.split('**').map((part, index) => (
            <Text key={index} style={[styles.section, index % 2 === 1 && styles.strong]}>
              {part}
            </Text>
          ))}
        </Text>
      ))}
    </View>
  )
}

const LINE_HEIGHT = 1.53

const useStyles = createStyles(({ colors, fonts }) => ({
  place: { minHeight: 160, alignItems: 'center', justifyContent: 'center', gap: 16 },
  document: { gap: 12 },
  title: { ...fonts.h4, fontWeight: 'bold', textAlign: 'center' },
  dates: { alignItems: 'flex-end', gap: 2 },
  date: { ...fonts.body, color: colors.quietText },
  section: { ...fonts.body, lineHeight: (fonts.body.fontSize ?? 0) * LINE_HEIGHT },
  strong: { fontWeight: 'bold' },
}))
