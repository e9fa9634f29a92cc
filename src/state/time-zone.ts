import { atom } from 'jotai'
import { NmTimeZone } from '@/platform/time-zone'

/** The zone in which records count; null when it is the system's. */
export const recordTimeZoneAtom = atom<string | null>(NmTimeZone?.recordTimeZone ?? null)
