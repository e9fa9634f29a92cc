import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useRef, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { Image } from '@/kit/Image'
import { Input } from '@/kit/Input'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { DatePicker, type DatePickerHandle } from '@/kit/pickers/DatePicker'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { useAlone } from '@/kit/useAlone'
import { useLeave } from '@/kit/useLeave'
import { useParams } from '@/kit/useParams'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { getFeedThumbImage } from '@/utils/images'
import { goBack } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'
import { deletePoint, findPoint } from '@/utils/rounds'
import { showMsg, whileLoading } from '@/utils/toast'
import { useRecordUpdate } from '@/views/records/useRecordUpdate'
import { StarRating } from '@/views/StarRating'
import { pointDateError } from './point-dates'
import { detailsOf, savePoint } from './point-form'
import { type SkipRange, StepSkipDialog } from './StepSkipDialog'
import { uriOf, usePhotos } from './usePhotos'

const LINES = 8

const DELETE_MESSAGES = {
  stime: 'record_delete_msg2',
  etime: 'record_delete_msg1',
  step: null,
} as const

/** One point of a work's progress: when it was, what was thought of it, with photos. */
export function StepInfoScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const focused = useIsFocused()
  const update = useRecordUpdate()
  const leave = useLeave()
  const { uid } = useAtomValue(userInfoAtom)
  const { item, step: point, timeInfo } = useParams('StepInfo')
  useScreenTitle(t('record'))
  const round = timeInfo[point.index] ?? {}
  const isStep = point.type === 'step'
  const opened = detailsOf(round, point)

  const picker = useRef<DatePickerHandle>(null)
  const [time, setTime] = useState(point.time)
  const [skipped, setSkipped] = useState<readonly number[]>(opened.stepSkip)
  const [thumb, setThumb] = useState(opened.stepThumb)
  const [text, setText] = useState(opened.stepTitle)
  const [skipRange, setSkipRange] = useState<SkipRange | null>(null)
  const { photos, add, remove, upload, uploading } = usePhotos(opened.stepImages, uid)
  const { alone } = useAlone()

  const openSkips = () => {
    const first = (round.stepInfo?.[(point.stepIndex ?? 0) - 1]?.step ?? 0) + 1
    const end = round.stepInfo?.[point.stepIndex ?? 0]?.step ?? 0
    if (end > first) setSkipRange({ first, end, skipped })
  }
  /** Leaves once the point is written. */
  const finish = (write: () => Promise<boolean>, loading?: typeof uploading) =>
    alone(async () => {
      const written = await whileLoading(write, loading)
      return written && leave()
    })
  const save = () => {
    if (!focused) return
    const problem = time !== point.time && pointDateError(round, point, time)
    if (problem) return showMsg(t(problem))
    const chosen = { time, stepTitle: text, stepSkip: [...skipped], stepThumb: thumb }
    void finish(async () => {
      const stepImages = await upload()
      if (!stepImages) return false
      return update(item, (rounds) => savePoint(rounds, point, opened, { ...chosen, stepImages }))
    }, uploading)
  }
  const askToDelete = () => {
    const message = DELETE_MESSAGES[point.type]
    Alert.show({
      title: t('record_delete_confirm'),
      message: message ? t(message) : undefined,
      onConfirm: () =>
        void finish(() =>
          update(item, (rounds) => {
            const place = findPoint(rounds, point)
            return place ? deletePoint(rounds, place, item.type) : rounds
          }),
        ),
    })
  }

  const skippedText = [...skipped].sort((a, b) => a - b).join('、') || t('none')
  return (
    <Screen
      title=""
      leftComponent={
        <Button kind="plain" title={t('cancel')} onPress={goBack} testID="step-info-cancel" />
      }
      rightComponent={
        <Button kind="plain" title={t('save')} onPress={save} testID="step-info-save" />
      }
      ground="soft"
      testID="step-info"
    >
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <SettingGroup>
          <SettingRow
            title={t('date_picker_date')}
            value={DateFormatter(time, 'YYYY-MM-DD HH:mm')}
            onPress={() => picker.current?.show(time)}
            testID="step-info-date"
          />
          {isStep ? (
            <SettingRow
              title={t('record_edit_step_skip')}
              value={skippedText}
              onPress={openSkips}
              testID="step-info-skip"
            />
          ) : (
            <SettingRow
              title={t('record_progress_current')}
              value={t(point.type === 'stime' ? 'record_start' : 'record_finish')}
            />
          )}
          {isStep && (
            <SettingRow
              title={t('rating')}
              trailing={<StarRating thumb={thumb} onChange={setThumb} testID="step-info-rating" />}
            />
          )}
        </SettingGroup>
        <View style={styles.card}>
          <Input
            value={text}
            onChangeText={setText}
            placeholder={`${t('record_edit_input_desc')}...`}
            accessibilityLabel={t('record_edit_input_desc')}
            multiline
            textAlignVertical="top"
            style={styles.text}
            testID="step-info-text"
          />
          <View style={styles.photos}>
            {photos.map((photo) => (
              <View key={uriOf(photo)}>
                <Image source={{ uri: getFeedThumbImage(uriOf(photo)) }} style={styles.photo} />
                <Press
                  style={styles.remove}
                  hitSlop={10}
                  onPress={() => remove(photo)}
                  accessibilityLabel={t('delete')}
                  testID="step-info-photo-remove"
                >
                  <Icon name="close-circle" size={20} color={colors.quietText} />
                </Press>
              </View>
            ))}
            <Press
              style={[styles.photo, styles.add]}
              onPress={add}
              accessibilityLabel={t('add')}
              testID="step-info-photo-add"
            >
              <Icon name="image-plus-outline" size={26} color={colors.quietText} />
            </Press>
          </View>
        </View>
        <Button
          kind="destructive"
          title={t('delete')}
          style={styles.delete}
          onPress={askToDelete}
          testID="step-info-delete"
        />
      </FormScrollView>
      <DatePicker ref={picker} showTime onPickerConfirm={(date) => setTime(date.toISOString())} />
      <StepSkipDialog range={skipRange} onConfirm={setSkipped} onClose={() => setSkipRange(null)} />
    </Screen>
  )
}

const useStyles = createStyles(({ colors }) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8 },
  card: { gap: 12, padding: 16, borderRadius: 14, backgroundColor: colors.card },
  text: { height: LINES * 20, lineHeight: 20 },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  photo: { width: 60, height: 60, borderRadius: 8 },
  remove: {
    position: 'absolute',
    top: -8,
    right: -8,
    borderRadius: 10,
    backgroundColor: colors.card,
  },
  add: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.entryInner },
  delete: { backgroundColor: colors.card },
}))
