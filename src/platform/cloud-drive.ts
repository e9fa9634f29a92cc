import { nativeModule } from './native-module'

export interface DriveAccount {
  name: string
  /** The address of a picture. */
  avatar?: string
}

/** An absent or empty id means that the user has no such drive. */
interface DriveIds {
  backup_drive_id?: string
  resource_drive_id?: string
}

export interface DriveEntry {
  drive_id: string
  file_id: string
  name: string
  /** "folder", or any other word for a file. */
  type: string
  /** "video", "doc" and others; folders have none. */
  category?: string
  /** In bytes. */
  size?: number
}

/** At most 100 entries; a full page may have another one behind its marker. */
export interface DrivePage {
  items: DriveEntry[]
  next_marker?: string
}

interface DriveFile {
  name: string
  size: number
  /** The file's digest. */
  content_hash: string
}

/** A stream or its subtitles, which the drive prepares; "finished" ones can be used. */
export interface DriveTask {
  status: string
  url?: string
  /** Of subtitles. */
  language?: string
}

export interface DriveVideo {
  video_preview_play_info?: {
    live_transcoding_task_list?: DriveTask[]
    /** A film without subtitles has none, or null. */
    live_transcoding_subtitle_task_list?: DriveTask[] | null
  }
}

/** The user's cloud drive. Every answer is a rejection while the app has not been let in. */
export interface CloudDrive {
  /** Asks the user to let the app in. */
  authorize(): Promise<DriveAccount>
  getUserInfo(): Promise<DriveAccount>
  getDriveInfo(): Promise<DriveIds>
  /** A drive's top folder is "root"; the marker is null for the first page. */
  getFiles(driveId: string, parentFileId: string, marker: string | null): Promise<DrivePage>
  getVideos(driveId: string | null, query: string, marker: string | null): Promise<DrivePage>
  getFileInfo(driveId: string, fileId: string): Promise<DriveFile>
  getVideoInfo(driveId: string, fileId: string): Promise<DriveVideo>
  /** Tells the drive how far a video was seen, in whole seconds. */
  updateVideoInfo(driveId: string, fileId: string, cursor: string): Promise<unknown>
}

/** The drive's own module; null where the device has none. */
export const AlipanSDK = nativeModule<CloudDrive>('AlipanSDK')
