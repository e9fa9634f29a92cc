/*
 * Lets the user choose the model that draws and edit its key and address in a bottom sheet.
 * ModelSheet mounts Models while there is a saved configuration, and Models works on a draft of
 * it, so choosing and typing change nothing outside the sheet. On submit, store checks the draft,
 * normalizes the addresses, hands the result to save together with the earlier configuration, and
 * closes once save has succeeded. Both text fields are PlainField, which switches off the
 * keyboard's corrections.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { Button } from '@/kit/Button'
import { FieldBox } from '@/kit/FieldBox'
import { IconButton } from '@/kit/IconButton'
import { Input, type InputProps } from '@/kit/Input'
import { Icon } from '@/kit/icons/Icon'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { SheetScrollView } from '@/kit/overlays/SheetScrollView'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { maskedInput } from '@/platform/masked-input'
import { normalizeImageServiceApiKey } from '@/services/image-service/config'
import {
  IMAGE_SERVICE_MODELS,
  type ImageServiceConfig,
  type ImageServiceModelConfig,
  normalizeImageServiceBaseUrl,
} from '@/services/image-service/models'
import { createStyles, useTheme } from '@/theme/styles'
import { showMsg } from '@/utils/toast'

interface ModelsProps {
  saved: ImageServiceConfig
  /**
   * Gets the configuration that the edits started from as well as the new one. A rejected promise
   * keeps the sheet open.
   */
  save: (next: ImageServiceConfig, before: ImageServiceConfig) => Promise<unknown>
}

interface ModelSheetProps extends Pick<ModelsProps, 'save'> {
  /** Null keeps the sheet closed. */
  saved: ImageServiceConfig | null
  close: () => void
}

/** Which service draws, under which address and with whose key. */
export function ModelSheet({ saved, close, save }: ModelSheetProps) {
  const t = useText()
  return (
    <BottomSheet
      visible={saved !== null}
      close={close}
      title={t('share_calendar_ai_config')}
      useKeyboardAvoiding
      testID="ai-models"
    >
      {saved && <Models saved={saved} save={save} />}
    </BottomSheet>
  )
}

/** Every address as it will be stored; null when one is none. */
function cleaned(config: ImageServiceConfig): ImageServiceConfig | null {
  // The loop below assigns into this record, so it has to be a copy: config is React state and
  // must not change in place.
  const models = { ...config.models }
  try {
    for (const { id } of IMAGE_SERVICE_MODELS) {
      // This goes through the listed models, not just the selected one, so an address that cannot
      // be normalized under another model holds up the save too.
      models[id] = { ...models[id], baseUrl: normalizeImageServiceBaseUrl(models[id].baseUrl) }
    }
  } catch {
    // The normalizer reports a bad address by throwing. Null lets store pick the message, and the
    // draft stays as it was typed.
    return null
  }
  return { ...config, models }
}

function Models({ saved, save }: ModelsProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const close = useCloseDialog()
  const { busy, alone } = useAlone()
  // Taken from saved at mount. If saved changes while the sheet is open, the draft does not
  // follow.
  const [config, setConfig] = useState(saved)
  const [isShown, setIsShown] = useState(false)
  const { selectedModelId } = config
  const model = config.models[selectedModelId]
  // Changes the entry of the selected model and leaves the others alone, so a key typed for one
  // model is still there after a switch to another and back. It builds on the config of the
  // current render, so fields that change together belong in one call.
  const edit = (change: Partial<ImageServiceModelConfig>) =>
    setConfig({
      ...config,
      models: { ...config.models, [selectedModelId]: { ...model, ...change } },
    })

  // Answers false on the paths that leave the sheet open and true after closing it. The checks
  // come before save, so an incomplete draft does not reach it.
  const store = async () => {
    // Who empties the field of a saved key takes the key away.
    const hasKey = model.apiKey || saved.models[selectedModelId].apiKey
    // An empty key field passes when the saved entry has a key, which is how a key gets removed;
    // with no key in either place the message appears. The address has no such exception, and one
    // made of blanks counts as missing.
    if (!hasKey || !model.baseUrl.trim()) {
      showMsg(t('share_calendar_ai_config_required'))
      return false
    }
    const next = cleaned(config)
    if (!next) {
      showMsg(t('share_calendar_ai_error_base_url'))
      return false
    }
    try {
      // Awaited before the sheet closes, so that after a failure the draft is still on screen and
      // can be submitted again.
      await save(next, saved)
    } catch (error) {
      tellFailure('image models', error, 'save_failed')
      return false
    }
    close()
    return true
  }
  // Shared by the save button and the done key of both fields, so all three go through alone and
  // the same checks.
  const submit = () => void alone(store)

  return (
    <SheetScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      <View role="radiogroup" accessibilityLabel={t('share_calendar_ai_model')}>
        {IMAGE_SERVICE_MODELS.map(({ id, titleKey }) => {
          const isChosen = id === selectedModelId
          return (
            <Press
              key={id}
              style={styles.option}
              onPress={() => {
                // Changes the draft alone; the choice takes effect outside when store has saved
                // it.
                setConfig({ ...config, selectedModelId: id })
                // The field now shows the key of the chosen model, so a key that was made visible
                // before must not leave this one visible too.
                setIsShown(false)
              }}
              accessibilityRole="radio"
              aria-checked={isChosen}
              testID={`ai-model-${id}`}
            >
              <Icon
                name={isChosen ? 'check-circle' : 'checkbox-blank-circle-outline'}
                color={isChosen ? colors.brandText : colors.inactiveColor}
              />
              <View style={styles.names}>
                <Text style={styles.name}>{t(titleKey)}</Text>
                <Text style={styles.id}>{id}</Text>
              </View>
            </Press>
          )
        })}
      </View>
      <PlainField
        placeholder={t('share_calendar_ai_api_key')}
        value={model.apiKey}
        onChangeText={(text) => edit({ apiKey: normalizeImageServiceApiKey(text) })}
        onSubmitEditing={submit}
        masked={!isShown}
        eye={
          <IconButton
            name={isShown ? 'eye-outline' : 'eye-off-outline'}
            size={20}
            color={colors.quietText}
            onPress={() => setIsShown(!isShown)}
            accessibilityLabel={t(
              isShown ? 'share_calendar_ai_api_key_hide' : 'share_calendar_ai_api_key_show',
            )}
            testID="ai-key-eye"
          />
        }
        testID="ai-key"
      />
      <PlainField
        placeholder={t('share_calendar_ai_base_url')}
        value={model.baseUrl}
        onChangeText={(text) => edit({ baseUrl: text.replace(/[\r\n]/g, '') })}
        onSubmitEditing={submit}
        keyboardType="url"
        testID="ai-base-url"
      />
      <Text style={styles.hint}>{t('share_calendar_ai_config_hint')}</Text>
      <Button title={t('save')} onPress={submit} busy={busy} testID="ai-models-save" />
    </SheetScrollView>
  )
}

interface PlainFieldProps extends InputProps {
  masked?: boolean
  eye?: React.ReactNode
  /**
   * Given to both the box and the input inside it.
   */
  testID: string
}

/** Text that no keyboard may change. */
function PlainField({ masked = false, eye, testID, ...props }: PlainFieldProps) {
  // The order of the props on the input matters: those of the caller come after the defaults and
  // win over them, while onFocus, onBlur and style come last and would replace any that the caller
  // passes.
  const styles = useStyles()
  const [focused, setFocused] = useState(false)
  // The style is taken out of the mask so that it can be joined with the field's own. Left in the
  // spread, it would be overwritten by the style prop further down.
  const { style, ...mask } = maskedInput(masked)
  return (
    <FieldBox label={props.placeholder} focused={focused} testID={testID}>
      <Input
        accessibilityLabel={props.placeholder}
        autoCapitalize="none"
        autoCorrect={false}
        spellCheck={false}
        returnKeyType="done"
        {...mask}
        {...props}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[styles.input, style]}
        testID={testID}
      />
      {eye}
    </FieldBox>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: { gap: 12, padding: 16 },
  option: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, gap: 2 },
  name: { ...fonts.title },
  id: { ...fonts.body, color: colors.quietText },
  input: { ...fonts.title, flex: 1, alignSelf: 'stretch', paddingHorizontal: 14 },
  hint: { ...fonts.body, color: colors.quietText },
}))
