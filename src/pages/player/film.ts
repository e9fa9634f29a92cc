import type { DriveTask } from '@/platform/cloud-drive'
import { AliPanSDK } from '@/services/cloud-drive'

/** Subtitles that lie beside a stream. */
export interface SubtitleFile {
  address: string
  /** As the drive names it; empty when it does not say. */
  language: string
}

export interface Film {
  address: string
  subtitles: SubtitleFile[]
}

const finished = (tasks?: readonly DriveTask[] | null): SubtitleFile[] =>
  (tasks ?? []).flatMap(({ status, url, language = '' }) =>
    status === 'finished' && url ? [{ address: url, language }] : [],
  )

/**
 * Addresses at which a file of the drive plays for a while; null while the drive still converts it. Fails
 * when the file cannot be played.
 */
export async function findFilm(driveId: string, fileId: string): Promise<Film | null> {
  if (!AliPanSDK) throw new Error('this device has no cloud drive')
  const { video_preview_play_info: info } = await AliPanSDK.getVideoInfo(driveId, fileId)
  if (!info?.live_transcoding_task_list) throw new Error('the file is no video')
  const stream = finished(info.live_transcoding_task_list).at(-1)
  if (!stream) return null
  const subtitles = finished(info.live_transcoding_subtitle_task_list)
  return { address: stream.address, subtitles }
}

/** So near its end a video begins anew. */
const LAST_SECONDS = 5

/** The second to begin at; the length is 0 or none where it is not known. */
export function startPlace(cursor: string | number | undefined, length: number): number {
  const place = Number(cursor)
  if (!(place > 0) || !Number.isFinite(place)) return 0
  return length > 0 && place >= length - LAST_SECONDS ? 0 : place
}
