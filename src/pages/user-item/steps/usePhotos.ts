import { useState } from 'react'
import { pickPictures } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { uploadFailure, uploadingPictures, uploadPictures } from '@/services/upload-pictures'
import { showMsg } from '@/utils/toast'

const MOST_PHOTOS = 6

/** One that was picked here is uploaded when the point is saved, and then has an address. */
type Photo = { address: string } | { picked: PickedImage }

export const uriOf = (photo: Photo): string =>
  'address' in photo ? photo.address : photo.picked.path

/** The photos of a point: some are stored already, others were picked just now. */
export function usePhotos(stored: readonly string[], uid: string) {
  const [photos, setPhotos] = useState<readonly Photo[]>(() =>
    stored.map((address) => ({ address })),
  )
  const picked = photos.flatMap((photo) => ('picked' in photo ? [photo.picked] : []))

  const add = async () => {
    if (photos.length >= MOST_PHOTOS) return showMsg('最多支持六张图片')
    const more = (await pickPictures()).map((picture) => ({ picked: picture }))
    setPhotos((present) => [...present, ...more].slice(0, MOST_PHOTOS))
  }
  const remove = (photo: Photo) =>
    setPhotos((present) => present.filter((other) => other !== photo))

  /** The addresses of all photos; null when some could not be uploaded, which the user is told. */
  const upload = async (): Promise<string[] | null> => {
    const results = await uploadPictures(uid, picked)
    const next = photos.map((photo): Photo => {
      const image = 'picked' in photo && results[picked.indexOf(photo.picked)]?.image
      return image ? { address: image } : photo
    })
    // What has arrived is not sent again by the next try.
    setPhotos(next)
    const addresses = next.flatMap((photo) => ('address' in photo ? [photo.address] : []))
    const count = next.length - addresses.length
    if (count === 0) return addresses
    showMsg(uploadFailure(results, count))
    return null
  }
  return { photos, add, remove, upload, uploading: uploadingPictures(picked.length) }
}
