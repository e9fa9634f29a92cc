import { rmSync, statSync } from 'node:fs'
import { connect, createServer, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'

/** One name for a folder, whatever path leads to it. */
function guardPath(folder: string): string {
  const { dev, ino } = statSync(folder, { bigint: true })
  const name = `nomra-${dev}-${ino}`
  return process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
}

function listen(path: string): Promise<Server | null> {
  return new Promise((resolve, reject) => {
    const server = createServer((socket) => socket.destroy())
    server.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(null) : reject(error),
    )
    server.listen(path, () => resolve(server.unref()))
  })
}

function isAnswered(path: string): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(path)
    socket.once('connect', () => {
      socket.destroy()
      resolve(true)
    })
    socket.once('error', () => resolve(false))
  })
}

const RIVAL_MS = 300

/**
 * Another server that starts at this moment may have found the same dead socket, and take away the
 * new one in its place. The last one stays. A loser leaves its socket open: to close it would remove
 * the winner's.
 */
async function staysInPlace(path: string): Promise<boolean> {
  const { ino } = statSync(path, { bigint: true })
  await setTimeout(RIVAL_MS)
  return statSync(path, { bigint: true, throwIfNoEntry: false })?.ino === ino
}

/**
 * Makes this process the only server of a folder until it lets go or dies. An open socket ends with
 * its process however that dies; a lock file, or a process number in one, would outlive it.
 */
export async function guardFolder(folder: string): Promise<() => void> {
  const path = guardPath(folder)
  let guard = await listen(path)
  if (!guard && !(await isAnswered(path))) {
    rmSync(path, { force: true })
    guard = await listen(path)
    if (guard && !(await staysInPlace(path))) guard = null
  }
  if (!guard) throw new Error(`another Nomra server already works on ${folder}`)
  const held = guard
  // However the process ends, its socket's file goes with it.
  const release = () => {
    process.off('exit', release)
    held.close()
  }
  process.once('exit', release)
  return release
}
