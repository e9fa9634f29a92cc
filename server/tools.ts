import { join } from 'node:path'

/** What starts each package's program. */
const FILES = {
  biome: '@biomejs/biome/bin/biome',
  expo: 'expo/bin/cli',
  playwright: '@playwright/test/cli.js',
  tsc: 'typescript/bin/tsc',
  tsx: 'tsx/dist/cli.mjs',
  vitest: 'vitest/vitest.mjs',
}

/** The words after `node` that run a tool of the project. Windows lets Node start no `npx`. */
export const tool = (name: keyof typeof FILES, ...words: string[]): string[] => [
  join(import.meta.dirname, '../node_modules', FILES[name]),
  ...words,
]
