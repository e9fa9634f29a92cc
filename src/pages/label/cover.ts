import type { Database } from '@/db/database'
import { tellFailure } from '@/i18n/tell-failure'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import { uploadPhoto } from '@/services/storage'
import type { UserLabel } from '@/types/record'
import { ActionSheet } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { UpdateLabel } from './edit-labels'

type Covered = Pick<UserLabel, 'id'>

/** An empty address takes the cover away. */
export async function setCover(database: Database, { id }: Covered, img: string): Promise<void> {
  const answer = await UpdateLabel(database, { id, options: { img } })
  if (answer !== true) showMsg(answer.error)
}

/** Lets the user choose a picture for a label or a list. */
export async function changeCover(database: Database, uid: string, row: Covered): Promise<void> {
  try {
    const picture = await SelectPictureWithPermission()
    ActionSheet.hide()
    const { image } = await uploadPhoto(uid, picture, 'cover')
    if (image) await setCover(database, row, image)
  } catch (error) {
    if (isExplained(error)) return
    tellFailure('cover', error, 'fail')
  }
}

/** Older versions kept covers as files, and their paths alone. */
const isFile = (img: string): boolean => img.startsWith('/')

export const coverAddress = (img: string): string => (isFile(img) ? `file://${img}` : img)

/** Nobody else has the files of this device. */
export const coverForOthers = (img = ''): string => (isFile(img) ? '' : img)
