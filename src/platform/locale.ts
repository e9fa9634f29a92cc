import { getLocales } from 'expo-localization'

/** The language tags that the user prefers, the first one most. */
export const preferredLocales = (): string[] => getLocales().map((locale) => locale.languageTag)
