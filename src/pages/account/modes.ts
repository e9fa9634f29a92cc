import type { TokenGrant } from '@/types/server'

export type LoginMode = 'quick' | 'email' | 'password'

/** What every way to sign in gets from the screen. */
export interface ModeProps {
  /** Whether the user has agreed to the policies; tells them when not. */
  checkPolicy: () => boolean
  onToggleLoginMode: (mode: LoginMode) => void
  /** Leads into the app; rejects when the answer names no user. */
  onSuccessLogin: (grant: TokenGrant | null) => Promise<void>
}
