import { files } from '@/platform/files'
import { readBase64 } from '@/platform/photos'
import { fontFile } from '@/utils/fonts/font-use'
import type { EditorHandle } from './bridge'

/** Three bytes are four characters. A phone copies each message several times over. */
const PART_BYTES = 3 * 2 ** 17
const PART_LENGTH = (PART_BYTES / 3) * 4

/** Hands the page the user's font when only the app has it. */
export async function giveFont(
  page: Pick<EditorHandle, 'trigger'>,
  family: string,
  signal: AbortSignal,
): Promise<void> {
  const path = fontFile(family)
  if (!path) return
  const size = files.sizeNow(path)
  const data = await readBase64(path)
  for (let part = 0; part * PART_BYTES < size && !signal.aborted; part += 1) {
    const text = data.slice(part * PART_LENGTH, (part + 1) * PART_LENGTH)
    await page.trigger('addFont', family, size, part * PART_BYTES, text)
  }
}
