/*
 * Lists the drive's videos in one flat list by asking for the category across folders, and plays
 * the one that is pressed in the player.
 */
import { Screen } from '@/kit/Screen'
import { navigation } from '@/utils/navigation'
import { DriveList } from './DriveList'

/** All videos of the cloud drive, whatever their folders. */
export function AliPanVideoScreen() {
  return (
    <Screen testID="drive-videos">
      <DriveList
        ask={(drive, marker) => drive.getVideos(null, "category = 'video'", marker)}
        onOpen={({ drive_id, file_id }) =>
          navigation.navigate('Player', { driveId: drive_id, fileId: file_id })
        }
      />
    </Screen>
  )
}
