import { DRIVE_BASE } from '@/constants/sites'
import { AlipanSDK, type CloudDrive, type DriveAccount } from '@/platform/cloud-drive'
import { driveClient } from './drive-client'

/** The user's cloud drive; null on a device that knows none. */
export const AliPanSDK: CloudDrive | null = AlipanSDK ?? (DRIVE_BASE ? driveClient : null)

/** As its maker writes it. */
export const DRIVE_NAME = '阿里云盘'

/** Whose drive it is; null while the app has not been let in. */
export const getDriveAccount = async (): Promise<DriveAccount | null> =>
  (await AliPanSDK?.getUserInfo().catch(() => null)) ?? null
