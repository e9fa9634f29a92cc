let tags: string[] = ['zh-CN']

export const preferredLocales = (): string[] => tags

/** Tests choose the device's languages. */
export const setPreferredLocales = (next: string[]): void => {
  tags = next
}
