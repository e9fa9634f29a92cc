/**
 * Takes the icons that the app draws out of the icon set, so that only they are shipped.
 * Add a name to icon-names.txt and run `npm run icons`.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import * as mdi from '@mdi/js'

const listUrl = new URL('./icon-names.txt', import.meta.url)
const names = [...new Set(readFileSync(listUrl, 'utf8').split(/\s+/).filter(Boolean))].sort()
const set = mdi as Record<string, string>

const exportName = (name: string): string =>
  `mdi${name.replace(/(^|-)([a-z0-9])/g, (_all, _dash, letter: string) => letter.toUpperCase())}`

const paths: Record<string, string> = {}
for (const name of names) {
  const path = set[exportName(name)]
  if (!path) throw new Error(`the icon set has no "${name}"`)
  paths[name] = path
}

writeFileSync(listUrl, `${names.join('\n')}\n`)
writeFileSync(
  new URL('../src/constants/icon-paths.json', import.meta.url),
  `${JSON.stringify(paths, null, 2)}\n`,
)
console.log(`${names.length} icons`)
