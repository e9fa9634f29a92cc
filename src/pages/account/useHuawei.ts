import { useEffect, useState } from 'react'
import { Huawei, type HuaweiSignIn } from '@/platform/huawei'

/** Huawei's services, once the device has answered that it has them. */
export function useHuawei(): HuaweiSignIn | null {
  const [present, setPresent] = useState(false)
  useEffect(() => {
    Huawei?.isAvailable().then(
      (answer) => setPresent(answer === 0),
      () => setPresent(false),
    )
  }, [])
  return present ? Huawei : null
}
