import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { RELAY_HOSTS } from './relay-hosts.js'
import { isNamed } from './relay-request.js'

const SITES = join(import.meta.dirname, '..', 'outside', 'sites')

/** With the stand-in every picture is relayed, so that a gap would show with the real sites only. */
test('the relay serves the hosts on which the catalogues keep their covers', () => {
  const hosts = readdirSync(SITES).flatMap((file) =>
    [...readFileSync(join(SITES, file), 'utf8').matchAll(/\/\/([\w.-]+)\/[^`'"]*\$\{cover/g)].map(
      ([, host = '']) => host,
    ),
  )
  expect(hosts.length).toBeGreaterThan(10)
  const served = [...RELAY_HOSTS, '*.example']
  expect(hosts.filter((host) => !isNamed(host, served))).toEqual([])
})
