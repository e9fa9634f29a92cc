import { DRIVE_BASE } from '@/constants/settings'
import { AlipanSDK, type CloudDrive } from '@/platform/cloud-drive'
import { driveClient } from './drive-client'

/** The user's cloud drive; null on a device that knows none. */
export const AliPanSDK: CloudDrive | null = AlipanSDK ?? (DRIVE_BASE ? driveClient : null)
