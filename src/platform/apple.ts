import * as AppleAuthentication from 'expo-apple-authentication'
import { device } from './device'

export interface AppleAccount {
  user: string
  identityToken: string | null
  /** Apple tells name and address only the first time. */
  email: string | null
  fullName: { givenName: string | null; familyName: string | null } | null
}

export interface AppleSignIn {
  /** Asks the user in the system's own dialog; rejects when they cancel it. */
  signIn(): Promise<AppleAccount>
  isAuthorized(user: string): Promise<boolean>
}

const { AppleAuthenticationScope, AppleAuthenticationCredentialState } = AppleAuthentication

/** Sign in with Apple; null where the system has none. */
export const Apple: AppleSignIn | null =
  device.os === 'ios'
    ? {
        signIn: () =>
          AppleAuthentication.signInAsync({
            requestedScopes: [AppleAuthenticationScope.EMAIL, AppleAuthenticationScope.FULL_NAME],
          }),
        isAuthorized: async (user) =>
          (await AppleAuthentication.getCredentialStateAsync(user)) ===
          AppleAuthenticationCredentialState.AUTHORIZED,
      }
    : null
