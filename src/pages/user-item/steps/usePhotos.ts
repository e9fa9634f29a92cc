import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { UPLOAD_LOADING_MAX, uploadPhoto } from '@/services/storage'
import { showLoading, showMsg, updateLoading } from '@/utils/toast'

const MOST_PHOTOS = 6

/** One that was picked here is uploaded when the point is saved, and then has an address. */
type Photo = { address: string } | { picked: PickedImage }

export const uriOf = (photo: Photo): string =>
  'address' in photo ? photo.address : photo.picked.path

/** The photos of a point: some are stored already, others were picked just now. */
export function usePhotos(stored: readonly string[], uid: string) {
  const t = useText()
  const [photos, setPhotos] = useState<readonly Photo[]>(() =>
    stored.map((address) => ({ address })),
  )

  const add = async () => {
    if (photos.length >= MOST_PHOTOS) return showMsg('最多支持六张图片')
    try {
      const options = { mediaType: 'photo', compressImageQuality: 0.8, multiple: true } as const
      const picked = await SelectPictureWithPermission(options)
      const more = picked.map((picture) => ({ picked: picture }))
      setPhotos((present) => [...present, ...more].slice(0, MOST_PHOTOS))
    } catch (error) {
      if (!isExplained(error)) showMsg('图片选取失败')
    }
  }
  const remove = (photo: Photo) =>
    setPhotos((present) => present.filter((other) => other !== photo))

  /** The addresses of all photos; null when some could not be uploaded, which the user is told. */
  const upload = async (): Promise<string[] | null> => {
    const total = photos.filter((photo) => 'picked' in photo).length
    const progress = (current: number) => t('image_uploading_progress', { current, total })
    await showLoading(true, total > 0 ? progress(1) : '上传中', UPLOAD_LOADING_MAX)
    const next: Photo[] = []
    let current = 0
    for (const photo of photos) {
      if ('address' in photo) {
        next.push(photo)
        continue
      }
      current += 1
      updateLoading(progress(current))
      const { image } = await uploadPhoto(uid, photo.picked, 'feed', '', false, true).catch(() => ({
        image: '',
      }))
      next.push(image ? { address: image } : photo)
    }
    // What has arrived is not sent again by the next try.
    setPhotos(next)
    const addresses = next.flatMap((photo) => ('address' in photo ? [photo.address] : []))
    const count = next.length - addresses.length
    if (count === 0) return addresses
    showMsg(t('image_upload_failed_count', { count }))
    return null
  }
  return { photos, add, remove, upload }
}
