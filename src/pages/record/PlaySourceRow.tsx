/*
 * Shows the cloud drive file that a record plays, and lets it be picked or cleared. Picking leads
 * to the drive's explorer; the file comes back as the `fileInfo` param, is completed by readFile
 * and goes to the caller through onChange. The caller owns the chosen file. A counter shared by
 * hand-backs and clearing lets only the latest of them take effect.
 */
import { useNavigation } from '@react-navigation/native'
import { useRef, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { ClearButton } from '@/kit/ClearButton'
import { SettingRow } from '@/kit/SettingRow'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import { AliPanSDK, DRIVE_NAME, getDriveAccount } from '@/services/cloud-drive'
import { createStyles, useTheme } from '@/theme/styles'
import type { DriveLink } from '@/types/record'
import { showMsg, whileLoading } from '@/utils/toast'
import { sourceOf } from './play-source'

interface Props {
  source: DriveLink | null
  onChange: (source: DriveLink | null) => void
}

/** What the drive knows of a file that was picked there; null when it does not tell. */
async function readFile(picked: DriveLink): Promise<DriveLink | null> {
  const { driveId = '', fileId = '' } = picked
  try {
    // Without the SDK the call is skipped and `file` is undefined. That, a file without a name and
    // a thrown error all end as null, so the caller has one failure to handle.
    const file = await AliPanSDK?.getFileInfo(driveId, fileId)
    return file?.name
      ? sourceOf({ ...picked, name: file.name, size: file.size, md5: file.content_hash })
      : null
  } catch (error) {
    console.warn('[drive]:', error)
    return null
  }
}

/** The file of the cloud drive that a record plays. */
export function PlaySourceRow({ source, onChange }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const navigation = useNavigation()
  const params = useParams('ItemDetail')
  // The state holds the promise itself. The initializer asks on the first render, and the answer
  // is awaited only when the row is pressed.
  const [account] = useState(getDriveAccount)
  const { busy, alone } = useAlone()
  const latest = useRef(0)

  useHandedBack('fileInfo', params?.fileInfo ?? undefined, (picked) => {
    // Each hand-back takes a number. If file A has 1 and file B has 2, a late answer for A finds 1
    // against 2 and is dropped, without a message.
    latest.current += 1
    const turn = latest.current
    void whileLoading(async () => {
      const file = await readFile(picked)
      if (turn !== latest.current) return
      if (file) onChange(file)
      else showMsg('文件信息获取失败')
    })
  })
  const clear = () => {
    // Raising the count here makes a read that is still running outdated; otherwise its answer
    // would bring the file back after it was cleared.
    latest.current += 1
    onChange(null)
  }
  const pick = async () => {
    if (!AliPanSDK) {
      showMsg(t('drive_missing'))
      return
    }
    // The first question may have met a bad moment.
    const isLetIn = (await account) ?? (await getDriveAccount())
    // The wait above can outlast the user's stay on this screen, and navigating then would pull
    // them away from where they have gone.
    if (!navigation.isFocused()) return
    // The callback names ItemDetail as the route that receives the picked file, which the hook
    // above reads from its params.
    if (isLetIn) {
      navigation.navigate(
        'AliPanExplore',
        { key: 'init', title: DRIVE_NAME, callback: { route: 'ItemDetail' } },
        { pop: true },
      )
    } else showMsg('暂未授权，请先去个人中心授权')
  }
  return (
    <View style={styles.row}>
      <View style={styles.grow}>
        <SettingRow
          title={t('play_source')}
          value={t('none')}
          trailing={
            busy ? (
              <Spinner />
            ) : (
              source && (
                <Text style={styles.name} numberOfLines={1} ellipsizeMode="middle">
                  {source.name}
                </Text>
              )
            )
          }
          onPress={() => void alone(pick)}
          testID="record-source"
        />
      </View>
      {source && (
        <ClearButton color={colors.inactiveColor} onPress={clear} testID="record-source-clear" />
      )}
    </View>
  )
}

/**
 * The limit on the name leaves room for the title. As the text is cut in the middle, the file
 * extension stays visible.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  grow: { flex: 1 },
  name: { ...fonts.subtitle, color: colors.quietText, maxWidth: '65%' },
}))
