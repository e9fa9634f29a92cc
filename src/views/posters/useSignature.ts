import { useAtomValue } from 'jotai'
import { userInfoAtom } from '@/state/user-info'

/** Who has made the card. */
export function useSignature(): string {
  const { nickname } = useAtomValue(userInfoAtom)
  return nickname ? `Nomra · ${nickname}` : 'Nomra'
}
