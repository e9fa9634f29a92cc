let version: string | null = '1.0.0'

export const appVersion = (): string | null => version

/** Tests install another version. */
export const setAppVersion = (next: string | null): void => {
  version = next
}
