import { createHash } from 'node:crypto'
import { FANQIE_SIGNER, XIMALAYA_SIGNER } from '@/constants/sites'
import type { Site } from '../site.js'

const digest = (text: string): string => createHash('sha256').update(text).digest('hex')

const text = (body: string) => ({ type: 'text/plain', body })

const sign = (time: string): string => `${time}.${digest(`stand-in ${time}`)}`

/** Whether the signature was made within the last minute. */
export function isSigned(signature = ''): boolean {
  const [time = ''] = signature.split('.')
  return Math.abs(Date.now() - Number(time)) < 60_000 && signature === sign(time)
}

/** Stands for the services that sign requests for two of the sites. */
export const signer: Site = {
  name: 'signer',
  bases: [XIMALAYA_SIGNER, FANQIE_SIGNER],
  answer({ path, query }) {
    const signature = sign(String(Date.now()))
    if (path === '/ximalaya') return text(signature)
    return path === '/fanqie' ? text(`${query}&a_bogus=${signature}`) : undefined
  },
}
