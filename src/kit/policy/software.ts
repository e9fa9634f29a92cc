import type { Language } from '@/types/language'
import software from './software.json'

/** The open-source software in the app, a line for each purpose. */
export const softwareLines = (language: Language, colon: string): string =>
  software
    .map(({ purpose, packages }) => {
      const names = packages.map(({ name, licence }) => `${name} (${licence})`)
      return purpose[language] + colon + names.join(', ')
    })
    .join('\n')
