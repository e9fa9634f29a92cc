/*
 * Shows the present avatar above a grid of choices and sets the one that is pressed. The profile
 * atom says which avatar is current, while the local `own` remembers the picture for the upload
 * cell. `avatarCells` joins the two with the WeChat picture; a press on the upload cell goes
 * through `choosePicture`, a press on another cell hands its value to `chooseColor`, also when
 * that value is the WeChat picture.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { View } from 'react-native'
import { SettingPage } from '@/kit/SettingPage'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { useAlone } from '@/kit/useAlone'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { AvatarCellView } from './AvatarCellView'
import { avatarCells, ownPicture } from './avatar-choices'
import { chooseColor, choosePicture } from './change-avatar'

const SIZE = scale(80)

/** Makes the avatar a colour, the picture that came with WeChat, or a picture of one's own. */
export function SetAvatarScreen() {
  const styles = useStyles()
  const { uid, avatar, nickname, wxInfo } = useAtomValue(userInfoAtom)
  // The initializer runs at the first render only. If the avatar becomes a colour later, `own`
  // keeps the earlier picture, so the upload cell goes on showing it.
  const [own, setOwn] = useState(() => ownPicture(avatar, wxInfo.headimgurl))
  const { alone } = useAlone()

  // Another tap must not open the photo library twice.
  const upload = () =>
    alone(async () => {
      const picture = await choosePicture(uid)
      // null means that no new picture was set; the upload cell then keeps what it showed.
      if (picture) setOwn(picture)
    })
  // The index can be the key because the cells keep their number and order. Test ids count from 1,
  // so the upload cell is `avatar-1`.
  return (
    <SettingPage title="修改头像" testID="set-avatar">
      <View style={styles.user}>
        <View style={styles.ring} testID="avatar-now">
          <UserAvatar avatar={avatar} size={SIZE} />
        </View>
        <Text style={styles.name} testID="avatar-nickname">
          {nickname}
        </Text>
      </View>
      <View style={styles.card}>
        {avatarCells(avatar, own, wxInfo.headimgurl).map((cell, index) => (
          <AvatarCellView
            key={index}
            cell={cell}
            onPress={() => void (cell.upload ? upload() : chooseColor(cell.value))}
            testID={`avatar-${index + 1}`}
          />
        ))}
      </View>
    </SettingPage>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  user: { alignItems: 'center', gap: 10, paddingTop: 8 },
  ring: { borderWidth: 1, borderColor: colors.border, borderRadius: SIZE },
  // One long word would leave the page at both sides.
  name: { ...fonts.h4, maxWidth: '100%', fontWeight: '600', textAlign: 'center' },
  card: {
    width: '100%',
    maxWidth: 600,
    alignSelf: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingVertical: 10,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
}))
