import { View } from 'react-native'
import { CommonHeader } from '@/kit/CommonHeader'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { DriveList } from './DriveList'

/** All videos of the cloud drive, whatever their folders. */
export function AliPanVideoScreen() {
  const styles = useStyles()
  return (
    <View style={styles.page} testID="drive-videos">
      <CommonHeader />
      <DriveList
        ask={(drive, marker) => drive.getVideos(null, "category = 'video'", marker)}
        onOpen={({ drive_id, file_id }) =>
          navigation.navigate('Player', { driveId: drive_id, fileId: file_id })
        }
      />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
}))
