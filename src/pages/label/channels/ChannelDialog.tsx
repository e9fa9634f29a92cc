/*
 * Edits a draft of a channel inside a dialog and hands it to the caller on confirmation.
 * ChannelDialog is the frame and DialogContent owns the draft, which starts from the given channel
 * or empty. The content switches between a form and the panel of built-in channels; choosing there
 * fills the draft and returns to the form. Nothing is stored here and the dialog doesn't close
 * itself after confirming: both are left to onConfirm.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { COMMON } from '@/constants/common'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { CommonInput } from '@/kit/CommonInput'
import { Icon } from '@/kit/icons/Icon'
import { Dialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar } from '@/kit/overlays/PickerBar'
import { Press } from '@/kit/Press'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { getModeByKey } from '@/utils/item-types'
import { ChannelIcons } from '@/views/records/ChannelIcons'
import type { ChannelEntry } from '@/views/records/record-channels'
import { LabelChips } from '../LabelChips'
import { BuiltInChannels } from './BuiltInChannels'
import type { ChannelDraft } from './channel-changes'
import { pictureOf } from './channel-rows'

interface ContentProps {
  /** The one that is edited; without it a channel is added. */
  channel?: UserLabel
  /** The caller closes the dialog once the channel is stored. */
  onConfirm: (draft: ChannelDraft) => Promise<void>
}

/**
 * The channel and onConfirm go straight through to DialogContent; the frame uses only these two.
 */
interface Props extends ContentProps {
  visible: boolean
  onDismiss: () => void
}

/** Asks for a channel's picture, name and types. */
export function ChannelDialog({ visible, onDismiss, ...content }: Props) {
  const styles = useStyles()
  const t = useText()
  return (
    <Dialog
      visible={visible}
      onDismiss={onDismiss}
      bottom
      width="90%"
      useKeyboardAvoiding
      containerStyle={styles.dialog}
      accessibilityLabel={t('channel')}
      testID="channel-dialog"
    >
      <DialogContent {...content} />
    </Dialog>
  )
}

/**
 * Shared by the icon and its dashed frame, so that both change together.
 */
const PICTURE = 80

/**
 * A draft without a picture means that none was chosen in this dialog, so an edited channel keeps
 * showing its stored one. A chosen photo is shown from its local path, a built-in channel as
 * itself. An empty result makes the form show the image icon.
 */
function pictures({ picture }: ChannelDraft, channel: UserLabel | undefined): ChannelEntry[] {
  if (!picture) return channel ? pictureOf(channel.options) : []
  return 'photo' in picture ? [{ image: picture.photo.path }] : [picture.builtIn]
}

function DialogContent({ channel, onConfirm }: ContentProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // These values are read only when the component mounts; a different channel in the props alone
  // doesn't refill the draft. The picture is left unset, so that the draft tells a new choice from
  // the stored picture.
  const [draft, setDraft] = useState<ChannelDraft>({
    name: channel?.content ?? '',
    types: channel?.options.relativeTypes ?? [],
  })
  // Decides which panel is shown. The draft lives outside both panels, so going to the built-in
  // channels and back loses nothing. Confirming is offered only on the form.
  const [choosing, setChoosing] = useState(false)
  const { alone } = useAlone()

  const confirm = () => alone(() => onConfirm(draft))
  const pickCover = async () => {
    try {
      // Asks for a square of 500 by 500, which suits the round frame in which the cover is shown.
      const photo = await SelectPictureWithPermission({
        mediaType: 'photo',
        compressImageQuality: 0.8,
        cropping: true,
        width: 500,
        height: 500,
      })
      // Builds on the draft at the time the photo arrives. Using the draft from when the picker
      // was opened could undo a name or type changed since.
      setDraft((now) => ({ ...now, picture: { photo } }))
    } catch (error) {
      // Errors that isExplained recognises end here without a message from this dialog; the others
      // are told. In both cases the draft keeps the picture it had.
      if (isExplained(error)) return
      tellFailure('channel cover', error, 'record_cover_select_failed')
    }
  }
  // With types 1 and 3, toggling 2 gives 1, 2, 3 and toggling 1 gives 3. The comparison is numeric
  // because a plain sort compares as text and would put 10 before 9. Both branches make a new
  // array, which matters since the draft starts with the channel's own relativeTypes: sorting that
  // in place would change the caller's object.
  const toggle = (type: number) =>
    setDraft(({ types, ...rest }) => ({
      ...rest,
      types: types.includes(type)
        ? types.filter((other) => other !== type)
        : [...types, type].sort((a, b) => a - b),
    }))

  const shown = pictures(draft, channel)
  // LabelChips works with string ids, so the numeric types are turned into strings for labels and
  // chosen, and back into a number before toggle. Without this the set would never match a chip.
  return (
    <>
      <PickerBar>
        <PickerAction secondary onPress={() => setChoosing(!choosing)} testID="channel-panel">
          {t(choosing ? 'back' : 'channel_inner')}
        </PickerAction>
        {!choosing && (
          <PickerAction primary onPress={confirm} testID="channel-dialog-confirm">
            {t('confirm')}
          </PickerAction>
        )}
      </PickerBar>
      {choosing ? (
        <BuiltInChannels
          onChoose={(builtIn, type) => {
            // Replaces the whole draft: a typed name, chosen types and a picked photo all give way
            // to the built-in channel's. The user can still change them on the form before
            // confirming.
            setDraft({ name: builtIn.label, types: [type], picture: { builtIn } })
            setChoosing(false)
          }}
        />
      ) : (
        <ScrollView
          contentContainerStyle={styles.content}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
        >
          <Press
            style={styles.picture}
            onPress={pickCover}
            accessibilityLabel={t('entry_cover')}
            testID="channel-cover"
          >
            {shown.length > 0 ? (
              <ChannelIcons channels={shown} size={PICTURE} ground={colors.entryInner} />
            ) : (
              <Icon name="image" size={32} color={colors.inactiveColor} />
            )}
          </Press>
          <CommonInput
            value={draft.name}
            onChangeText={(name) => setDraft((now) => ({ ...now, name }))}
            placeholder={t('channel_input_placeholder')}
            maxLength={40}
            testID="channel-name"
          />
          <View style={styles.divider}>
            <View style={styles.line} />
            <Text style={styles.title}>{t('channel_type_msg')}</Text>
            <View style={styles.line} />
          </View>
          <LabelChips
            labels={COMMON.TABS.map((key) => ({
              id: String(getModeByKey(key)),
              label: '',
              content: t(`tab_${key}`),
            }))}
            chosen={new Set(draft.types.map(String))}
            onPress={(id) => toggle(Number(id))}
            testID="channel-type"
          />
        </ScrollView>
      )}
    </>
  )
}

/**
 * The frame is 84 wide for a picture of 80: one point of border and one of space on each side. Any
 * radius of at least 42 makes it a circle.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  dialog: { minHeight: 312 },
  content: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 8, gap: 16 },
  picture: {
    width: PICTURE + 4,
    height: PICTURE + 4,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PICTURE,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.inactiveColor,
  },
  divider: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  line: { flex: 1, height: 1, backgroundColor: colors.entryLine },
  title: { ...fonts.subtitle, color: colors.quietText },
}))
