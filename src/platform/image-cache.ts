import { Directory, Paths } from 'expo-file-system'
import { Image } from 'expo-image'
import { device } from './device'

/** Where the image component's loader keeps pictures, below the app's cache folder. */
const FOLDER =
  device.os === 'android' ? ['image_manager_disk_cache'] : ['com.hackemist.SDImageCache', 'default']

/** What downloaded pictures take up on the device, in bytes. */
export async function getImageCacheSize(): Promise<number> {
  const folder = new Directory(Paths.cache, ...FOLDER)
  return folder.exists ? (folder.size ?? 0) : 0
}

export async function clearImageCache(): Promise<void> {
  const cleared = (await Image.clearDiskCache()) && (await Image.clearMemoryCache())
  if (!cleared) throw new Error('the image cache cannot be cleared now')
}
