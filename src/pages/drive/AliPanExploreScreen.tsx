/*
 * Shows one level of the cloud drive per screen. Without a `driveId` that level is the drives
 * themselves, posing as folders; opening a folder navigates to this same screen with the folder's
 * ids and the path so far. The `callback` is passed down through all levels, so that a file at any
 * depth can be handed back.
 */
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import type { CloudDrive, DriveEntry, DrivePage } from '@/platform/cloud-drive'
import { handBack, navigation } from '@/utils/navigation'
import { DriveList } from './DriveList'

/** The user's drives as folders, those that there are. */
async function askForDrives(drive: CloudDrive): Promise<DrivePage> {
  const { backup_drive_id, resource_drive_id } = await drive.getDriveInfo()
  const drives = [
    { drive_id: backup_drive_id, name: '备份盘' },
    { drive_id: resource_drive_id, name: '资源盘' },
  ]
  // A drive without an id is left out. Its entry points to `root`, so it opens like any other
  // folder.
  return {
    items: drives.flatMap(({ drive_id, name }) =>
      drive_id ? [{ drive_id, name, file_id: 'root', type: 'folder' }] : [],
    ),
  }
}

/** Walks through the cloud drive, to play a file or to hand one back to the screen that wants it. */
export function AliPanExploreScreen() {
  const params = useParams('AliPanExplore')
  const { title, driveId, parentFileId = 'root', idPath = '', filePath = '', callback } = params

  // Both paths grow by one step per level: from an empty `idPath`, `root` and then `f1` give
  // `/root/f1`.
  const openFolder = ({ drive_id, file_id, name }: DriveEntry) =>
    navigation.navigate(
      'AliPanExplore',
      {
        key: file_id,
        title: name,
        driveId: drive_id,
        parentFileId: file_id,
        idPath: `${idPath}/${file_id}`,
        filePath: `${filePath}/${name}`,
        callback,
      },
      { pop: true },
    )
  const open = (entry: DriveEntry) => {
    const { type, drive_id, file_id } = entry
    const file = { driveId: drive_id, fileId: file_id }
    if (type === 'folder') openFolder(entry)
    else if (callback) {
      // `route` only says where to go; the rest returns with the file. The paths are those of the
      // folder that holds it, without the file itself.
      const { route, ...others } = callback
      handBack(route, { ...others, fileInfo: { ...file, idPath, filePath } })
    } else navigation.navigate('Player', file)
  }

  return (
    <Screen title={title} placement="center" testID="drive">
      <DriveList
        ask={(drive, marker) =>
          driveId ? drive.getFiles(driveId, parentFileId, marker) : askForDrives(drive)
        }
        onOpen={open}
      />
    </Screen>
  )
}
