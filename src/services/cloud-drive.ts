import { AlipanSDK, type CloudDrive } from '@/platform/cloud-drive'

/** The user's cloud drive; null on a device that knows none. */
export const AliPanSDK: CloudDrive | null = AlipanSDK
