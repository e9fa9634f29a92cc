import { useIsFocused } from '@react-navigation/native'
import { useEffect, useRef, useState } from 'react'
import { useAlone } from '@/kit/useAlone'
import { setFollow, setUnFollow } from '@/services/follows'
import { getUserDetail, type UserDetail } from '@/services/profile'
import { headCount } from '@/utils/numbers'

/** What stands under the profile, and is loaded anew by the user. */
export interface UserTab {
  id: string
  onLoad: () => void
}

/** The profile as it will be once the server has taken the follow, or its end. */
const withFollow = (profile: UserDetail, follow: boolean): UserDetail => {
  const follower = headCount(headCount(profile.statistic?.follower) + (follow ? 1 : -1))
  return { ...profile, follow, statistic: { ...profile.statistic, follower } }
}

/**
 * What others see of a user, new at every return to the page; null until it is known. After a failure
 * `catchUp` asks again.
 */
export function useProfile(id: string) {
  const [profile, setProfile] = useState<UserDetail | null>(null)
  /** Answers that were under way at a follow tell what was before it. */
  const follows = useRef(0)
  const focused = useIsFocused()
  const failed = useRef(false)
  const [attempt, setAttempt] = useState(0)
  const { busy, alone } = useAlone()

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks anew
  useEffect(() => {
    if (!focused) return
    let wanted = true
    const asked = follows.current
    void getUserDetail(id).then((detail) => {
      if (!wanted) return
      failed.current = detail === null
      if (detail && follows.current === asked) setProfile(detail)
    })
    return () => {
      wanted = false
    }
  }, [id, focused, attempt])
  const catchUp = () => {
    if (!failed.current) return
    failed.current = false
    setAttempt((number) => number + 1)
  }

  const toggleFollow = async () => {
    if (!profile) return
    follows.current += 1
    setProfile(withFollow(profile, !profile.follow))
    const done = await (profile.follow ? setUnFollow(id) : setFollow(id))
    if (done) return
    const { follow, statistic } = profile
    const follower = statistic?.follower
    setProfile((now) => now && { ...now, follow, statistic: { ...now.statistic, follower } })
  }

  return { profile, busy, toggleFollow: () => alone(toggleFollow), catchUp }
}
