/*
 * Finds a user's backup archives among the device's documents by their file names, and formats
 * their sizes.
 */
import { getBackupFileName } from '@/db/archive'
import { type FileEntry, files } from '@/platform/files'

export interface Archive extends FileEntry {
  /** When it was made, in milliseconds. */
  ts: number
}

/** The user's own archives on this device, newest first. */
export async function fetchBackupFiles(uid: string): Promise<Archive[]> {
  if (!uid) return []
  const start = `${getBackupFileName(uid)}_`
  const archives = (await files.list(files.documents)).flatMap((file): Archive[] => {
    // The prefix is cut off by length alone, so the next line still has to compare it. What is
    // left must be digits and `.zip`: `1700.zip` gives a ts of 1700, `1700-1.zip` is passed over.
    const [, digits] = /^(\d+)\.zip$/.exec(file.name.slice(start.length)) ?? []
    return digits && file.name.startsWith(start) ? [{ ...file, ts: Number(digits) }] : []
  })
  return archives.sort((a, b) => b.ts - a.ts)
}

const MEGABYTE = 1024 * 1024

/**
 * Two decimals, so 1572864 bytes read as 1.50 MB.
 */
export const sizeText = (bytes: number): string => `${(bytes / MEGABYTE).toFixed(2)} MB`
