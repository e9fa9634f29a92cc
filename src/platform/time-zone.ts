import { nativeModule } from './native-module'

export interface DeviceZone {
  id: string
  name: string
  /** Minutes east of UTC. */
  offset: number
}

interface NmTimeZone {
  recordTimeZone?: string | null
  systemTimeZone?: string | null
  setTimeZone(id: string | null): Promise<void>
  getTimeZones(locale: string): Promise<DeviceZone[]>
}

/** Keeps the zone in which records count, and makes the app's clock follow it. */
export const NmTimeZone = nativeModule<NmTimeZone>('NmTimeZone')
