import type { DriveLink, UserItemTickets } from '@/types/record'

/** The file that a record plays; null when it plays none. */
export function sourceOf({
  driveId,
  fileId,
  name,
  size,
  md5,
  idPath,
  filePath,
}: UserItemTickets): DriveLink | null {
  return driveId && fileId ? { driveId, fileId, name, size, md5, idPath, filePath } : null
}

/** A record's tickets with the chosen file; another one begins at its start. */
export function withSource(stored: UserItemTickets, source: DriveLink | null): UserItemTickets {
  const { mediaType, play, fileId, driveId } = stored
  if (!source) return mediaType ? { mediaType } : {}
  const isSame = source.fileId === fileId && (!play || source.driveId === driveId)
  return { ...stored, ...source, ...(!isSame && { play: null }) }
}
