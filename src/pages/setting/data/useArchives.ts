import { useCallback, useEffect, useRef, useState } from 'react'
import { listObjects } from '@/services/storage'
import { type Archive, fetchBackupFiles } from './archives'

/** The storage lists a new copy a little later. */
const CLOUD_DELAY_MS = 1000

/** The archives on this device, and the time of the cloud copy; `list` looks again. */
export function useArchives(uid: string) {
  const [archives, setArchives] = useState<Archive[]>([])
  const [cloudTime, setCloudTime] = useState('')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const list = useCallback(async () => {
    setArchives(await fetchBackupFiles(uid))
    clearTimeout(timer.current)
    timer.current = setTimeout(async () => {
      const { objects } = await listObjects(`backup/${uid}.zip`)
      if (objects?.[0]) setCloudTime(objects[0].lastModified)
    }, CLOUD_DELAY_MS)
  }, [uid])
  useEffect(() => {
    list().catch((error: unknown) => console.error('[backups]:', error))
    return () => clearTimeout(timer.current)
  }, [list])
  return { archives, cloudTime, list }
}
