/*
 * Explains in a centred dialog why a permission is needed and hands the user's choice to the
 * `answer` of the options. Agreeing answers true on the spot. The later button, a tap beside the
 * dialog and a replacement by another showing have no answer of their own: they all get their
 * false from `ended`.
 */
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import type { IconName } from '@/kit/icons/Icon'
import { type ExplainedPermission, PermissionDialog } from '@/utils/overlays'
import { DialogText, useDialogBox } from './DialogText'
import { GlobalOverlay } from './GlobalOverlay'

/**
 * Holds text keys, not texts, so that they are translated on render. The `Record` type demands an
 * entry for each explained permission.
 */
const REASONS: Record<ExplainedPermission, { icon: IconName; title: TextKey; message: TextKey }> = {
  photos: {
    icon: 'image-outline',
    title: 'permission_photos_title',
    message: 'permission_photos_message',
  },
  camera: {
    icon: 'camera-outline',
    title: 'permission_camera_title',
    message: 'permission_camera_message',
  },
}

export function PermissionOverlay() {
  const { box, column } = useDialogBox()
  const t = useText()
  return (
    <GlobalOverlay
      handle={PermissionDialog}
      ended={({ answer }) => answer(false)}
      label={({ permission }) => t(REASONS[permission].title)}
      containerStyle={box}
      testID="permission"
    >
      {({ permission, answer }, close) => {
        const { icon, title, message } = REASONS[permission]
        // The true has to come before `close`: `ended` answers false for each showing that ends,
        // this one included.
        const agree = () => {
          answer(true)
          close()
        }
        return (
          <>
            <DialogText icon={icon} title={t(title)} message={t(message)} testID="permission" />
            <View style={column}>
              <Button
                kind="plain"
                title={t('ask_me_later')}
                onPress={close}
                testID="permission-later"
              />
              <Button title={t('confirm')} onPress={agree} testID="permission-confirm" />
            </View>
          </>
        )
      }}
    </GlobalOverlay>
  )
}
