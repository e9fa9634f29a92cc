import { useEffect, useRef, useState } from 'react'

const PATIENCE_MS = 1500

/** Tells when a sign has to stand in for a picture: without one, while it keeps us waiting, or for good. */
export function usePictureWatch(uri: string) {
  const [missing, setMissing] = useState({ uri: '', failed: false })
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => {
    if (!uri) return
    waiting.current = setTimeout(() => setMissing({ uri, failed: false }), PATIENCE_MS)
    return () => clearTimeout(waiting.current)
  }, [uri])

  const isMissing = missing.uri === uri
  return {
    signed: isMissing || !uri,
    failed: isMissing && missing.failed,
    onLoad: () => {
      clearTimeout(waiting.current)
      if (isMissing) setMissing({ uri: '', failed: false })
    },
    onError: () => {
      clearTimeout(waiting.current)
      setMissing({ uri, failed: true })
    },
  }
}
