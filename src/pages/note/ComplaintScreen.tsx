import { useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { Input } from '@/kit/Input'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { useLeave } from '@/kit/useLeave'
import { useParams } from '@/kit/useParams'
import { uploadComplaint } from '@/services/feeds'
import { createStyles, useTheme } from '@/theme/styles'
import { COMPLAINTS, type Complaint } from '@/types/community'
import { showMsg, whileLoading } from '@/utils/toast'

const MOST_CHARACTERS = 1000

/** Tells the makers of the app what is wrong with a note. */
export function ComplaintScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { feed, user } = useParams('Complaint')
  const [type, setType] = useState<Complaint>()
  const [message, setMessage] = useState('')
  const { alone } = useAlone()
  const leave = useLeave()

  const submit = async () => {
    if (!feed) return showMsg(t('submit_error'))
    if (!type) return showMsg('请选择举报类型')
    if (message === '') return showMsg('请填写举报描述')
    return whileLoading(async () => {
      try {
        await uploadComplaint({ feed, user, type, message })
      } catch {
        // The service has logged it.
        showMsg(t('submit_error'))
        return false
      }
      showMsg(t('submit_success'))
      return leave()
    })
  }

  return (
    <Screen title={t('complaint')} testID="complaint">
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <Label text="举报类型" />
        <View style={styles.types} role="radiogroup" aria-label="举报类型">
          {COMPLAINTS.map((name, index) => (
            <View key={name} style={styles.half}>
              <Press
                style={[styles.type, name === type && styles.chosen]}
                onPress={() => setType(name)}
                accessibilityRole="radio"
                aria-checked={name === type}
                testID={`complaint-${index}`}
              >
                <Text style={name === type && { color: colors.onBrand }}>{name}</Text>
              </Press>
            </View>
          ))}
        </View>
        <Label text="举报描述" />
        <Input
          style={styles.message}
          value={message}
          onChangeText={setMessage}
          placeholder="提供更多信息，有助于快速处理~"
          accessibilityLabel="举报描述"
          maxLength={MOST_CHARACTERS}
          multiline
          testID="complaint-message"
        />
        <Button
          title={t('submit')}
          onPress={() => void alone(submit)}
          style={styles.submit}
          testID="complaint-submit"
        />
      </FormScrollView>
    </Screen>
  )
}

function Label({ text }: { text: string }) {
  const styles = useStyles()
  return (
    <Text style={styles.label}>
      {text}
      <Text style={styles.star}> *</Text>
    </Text>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { paddingHorizontal: 16 },
  label: { ...fonts.title, fontWeight: '600', marginTop: 20, marginBottom: 10 },
  star: { color: colors.dangerText },
  types: { flexDirection: 'row', flexWrap: 'wrap', margin: -5 },
  half: { width: '50%', padding: 5 },
  type: {
    minHeight: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    borderWidth: 1,
    borderColor: colors.border,
  },
  chosen: { borderColor: colors.brand, backgroundColor: colors.brand },
  message: {
    ...fonts.title,
    height: 200,
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
    textAlignVertical: 'top',
  },
  submit: { marginTop: 24 },
}))
