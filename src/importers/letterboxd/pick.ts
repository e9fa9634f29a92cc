import { pickFile } from '@/platform/pick-file'
import type { PickedFile } from '@/platform/picked-file'

const LETTERBOXD_PICKER_MIME_TYPES = ['application/zip', 'application/x-zip-compressed']

/** Nothing comes back when the user leaves without a choice. */
export const pickLetterboxdFile = (): Promise<PickedFile | null> =>
  pickFile(LETTERBOXD_PICKER_MIME_TYPES)
