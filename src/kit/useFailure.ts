import { useEffect, useState } from 'react'
import { onReturn } from '@/platform/connection'

/** Whether a picture could not be had, and what says so. With the network, or the user, it gets a new chance. */
export function useFailure(uri: string): [failed: boolean, fail: () => void] {
  const [lost, setLost] = useState('')
  const failed = uri !== '' && lost === uri
  useEffect(() => (failed ? onReturn(() => setLost('')) : undefined), [failed])
  return [failed, () => setLost(uri)]
}
