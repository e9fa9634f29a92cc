/** Refuses imports that run up the README's list of rooms, or from one area of the pages to another. */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path/posix'
import ts from 'typescript'

const [, list = ''] = readFileSync('README.md', 'utf8').split('## The house')
const rooms = [...list.matchAll(/^\| (`src\/.+?) \|/gm)].flatMap(([, folders = '']) =>
  [...folders.matchAll(/`src\/(\w+)`/g)].map(([, room]) => room),
)

function fault(file: string, imported: string): string | undefined {
  const aliased = imported.startsWith('@/')
  if (!aliased && !imported.startsWith('.')) return
  const path = aliased ? join('src', imported.slice(2)) : join(file, '..', imported)
  const [, room, area] = file.split('/')
  const [top, otherRoom, otherArea] = path.split('/')
  if (top !== 'src') return
  if (rooms.indexOf(otherRoom) < rooms.indexOf(room))
    return 'Rooms import downwards only: see the list in the README.'
  if (room === 'pages' && otherRoom === 'pages' && (aliased || area !== otherArea))
    return 'No area imports another: what two need moves down. Within an area, import by a relative path.'
}

const faults = readdirSync('src')
  .filter((room) => !rooms.includes(room))
  .map((room) => `src/${room} is missing from the list in the README.`)
for (const name of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
  if (!/\.tsx?$/.test(name)) continue
  const file = join('src', name.replaceAll('\\', '/'))
  const text = readFileSync(file, 'utf8')
  for (const { fileName, pos } of ts.preProcessFile(text, true, true).importedFiles) {
    const message = fault(file, fileName)
    const line = text.slice(0, pos).split('\n').length
    if (message) faults.push(`${file}:${line} imports ${fileName}. ${message}`)
  }
}
for (const message of faults) console.error(message)
process.exitCode = faults.length > 0 ? 1 : 0
