import { type ChildProcess, type SpawnOptions, spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import { tool } from './tools.js'

interface Options extends Pick<SpawnOptions, 'stdio'> {
  /** On top of what this process has. */
  env?: Record<string, string>
}

const ROOT = join(import.meta.dirname, '..')

/**
 * Starts the tool that builds the app, without its usage statistics: they need a home folder, which the user
 * of a service may lack, and go to its maker.
 */
export function startExpo(args: string[], { env, stdio }: Options): ChildProcess {
  const expo = spawn(process.execPath, tool('expo', ...args), {
    cwd: ROOT,
    stdio,
    env: { ...process.env, ...env, EXPO_NO_TELEMETRY: '1' },
  })
  process.once('exit', () => expo.kill())
  return expo
}

/** Lets it work to its end, and answers its exit code. */
export async function runExpo(args: string[], options: Options): Promise<number> {
  const [code] = await once(startExpo(args, options), 'exit')
  return code ?? 1
}
