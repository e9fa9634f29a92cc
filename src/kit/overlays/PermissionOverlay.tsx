import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import type { IconName } from '@/kit/icons/Icon'
import { type ExplainedPermission, PermissionDialog } from '@/utils/overlays'
import { DialogText, useDialogBox } from './DialogText'
import { GlobalOverlay } from './GlobalOverlay'

const REASONS: Record<ExplainedPermission, { icon: IconName; title: Words; message: Words }> = {
  photos: {
    icon: 'image-outline',
    title: { en: 'Access to your photos', zh_cn: '需要访问相册', zh_tw: '需要存取相簿' },
    message: {
      en: 'So that you can choose pictures for covers, notes and your avatar. Nomra only reads the pictures you pick.',
      zh_cn: '用于为封面、笔记和头像选择图片。只会读取你选中的图片。',
      zh_tw: '用於為封面、筆記和頭像選擇圖片。只會讀取你選取的圖片。',
    },
  },
  camera: {
    icon: 'camera-outline',
    title: { en: 'Access to your camera', zh_cn: '需要使用相机', zh_tw: '需要使用相機' },
    message: {
      en: 'So that you can scan codes and tickets. Nomra uses the camera only while the scanner is open.',
      zh_cn: '用于扫描条码、二维码和票根。只在扫描页面打开时使用相机。',
      zh_tw: '用於掃描條碼、QR 碼和票根。只在掃描頁面開啟時使用相機。',
    },
  },
}

export function PermissionOverlay() {
  const { box, column } = useDialogBox()
  const t = useText()
  const say = useOwnWords()
  return (
    <GlobalOverlay
      handle={PermissionDialog}
      ended={({ answer }) => answer(false)}
      label={({ permission }) => say(REASONS[permission].title)}
      containerStyle={box}
      testID="permission"
    >
      {({ permission, answer }, close) => {
        const { icon, title, message } = REASONS[permission]
        const agree = () => {
          answer(true)
          close()
        }
        return (
          <>
            <DialogText icon={icon} title={say(title)} message={say(message)} testID="permission" />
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
