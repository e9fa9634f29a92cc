/*
 * Offers no Apple sign-in here, so callers must handle null.
 */
import type { AppleSignIn } from './apple'

export const Apple: AppleSignIn | null = null
