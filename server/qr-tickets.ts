import { randomBytes } from 'node:crypto'
import type { TokenGrant } from '@/types/server'
import type { Accounts } from './accounts.js'
import { Limiter } from './limiter.js'
import { Refusal } from './refusal.js'
import type { Tokens } from './tokens.js'

const MINUTE = 60_000
const LIFE = 3 * MINUTE
const MOST_OPEN = 100
const MOST_WRONG = 20

const ALPHABET = 'abcdefghijklmnopqrstuvwxyz234567'

const newTicket = (): string =>
  Array.from(randomBytes(26), (byte) => ALPHABET[byte % ALPHABET.length]).join('')

interface QrTicket {
  state: 'waiting' | 'scanned' | 'confirmed' | 'rejected'
  /** What the device that waits proves itself with; whoever sees its code does not know it. */
  key: string
  ip: string
  agent: string
  until: number
  /** Who has scanned the code. */
  uid?: string
  /** The new sign-in, and its tokens until they are fetched. */
  session?: string
  grant?: ReturnType<Tokens['signIn']>['grant']
}

/** What has become of a ticket. */
interface TicketState {
  state: QrTicket['state'] | 'expired'
  grant?: TokenGrant
}

/** Sign-ins of other devices, which a signed-in user allows by scanning a code. */
export class QrTickets {
  private readonly tickets = new Map<string, QrTicket>()
  private readonly wrong: Limiter

  constructor(
    private readonly now: () => number,
    private readonly accounts: Accounts,
    private readonly tokens: Tokens,
  ) {
    this.wrong = new Limiter(now, MOST_WRONG, 10 * MINUTE)
    accounts.onClose((uid) => {
      this.wrong.clear(uid)
      for (const [name, ticket] of this.tickets) if (ticket.uid === uid) this.tickets.delete(name)
    })
  }

  private forgetOld(): void {
    for (const [name, { until, session, grant }] of this.tickets) {
      if (until > this.now()) continue
      this.tickets.delete(name)
      if (session && grant) this.tokens.endSession(session)
    }
  }

  private secondsLeft = ({ until }: QrTicket): number => Math.ceil((until - this.now()) / 1000)

  /** For a device that wants to be signed in. */
  issue(ip: string, agent: string): { ticket: string; key: string; expires_in: number } {
    this.forgetOld()
    if (this.tickets.size >= MOST_OPEN) throw new Refusal(429, 'too many codes, try again later')
    const ticket = newTicket()
    const key = randomBytes(32).toString('base64url')
    const entry: QrTicket = { state: 'waiting', key, ip, agent, until: this.now() + LIFE }
    this.tickets.set(ticket, entry)
    return { ticket, key, expires_in: this.secondsLeft(entry) }
  }

  private find(name: string, uid: string): QrTicket {
    this.forgetOld()
    if (this.wrong.isFull(uid)) throw new Refusal(429, '尝试次数过多，请稍后再试')
    const ticket = this.tickets.get(name)
    if (ticket) return ticket
    this.wrong.count(uid)
    throw new Refusal(410, '二维码已过期，请刷新后重试')
  }

  /** Once more for the same user, whose first answer may have been lost. */
  scan(name: string, uid: string) {
    const ticket = this.find(name, uid)
    const again = ticket.state === 'scanned' && ticket.uid === uid
    if (ticket.state !== 'waiting' && !again) throw new Refusal(409, '二维码已被使用，请刷新后重试')
    ticket.state = 'scanned'
    ticket.uid = uid
    return { client_ip: ticket.ip, client_ua: ticket.agent, expires_in: this.secondsLeft(ticket) }
  }

  /** Only who has scanned the code may answer. */
  private scannedBy(uid: string, name: string): QrTicket {
    const ticket = this.find(name, uid)
    if (ticket.state === 'waiting') throw new Refusal(409, '请先扫描二维码')
    if (ticket.uid !== uid) throw new Refusal(403, '二维码由其他用户扫描')
    return ticket
  }

  confirm(name: string, uid: string): void {
    const ticket = this.scannedBy(uid, name)
    // The phone may not have heard the answer to the first time.
    if (ticket.state === 'confirmed') return
    if (ticket.state === 'rejected') throw new Refusal(409, '二维码状态已变化，请重新扫码')
    // Signed in already now: what ends the user's other sign-ins meanwhile ends this one too.
    const { holder, grant } = this.tokens.signIn(uid)
    ticket.state = 'confirmed'
    ticket.session = holder.session
    ticket.grant = grant
    ticket.until = this.now() + LIFE
  }

  /** Also takes back a sign-in whose confirmation seemed to have failed. */
  reject(name: string, uid: string): void {
    const ticket = this.scannedBy(uid, name)
    ticket.state = 'rejected'
    if (ticket.session) this.tokens.endSession(ticket.session)
  }

  /** For the device that waits. The sign-in is handed out once. */
  look(key: string): TicketState {
    this.forgetOld()
    const ticket = [...this.tickets.values()].find((entry) => entry.key === key)
    if (ticket?.state !== 'confirmed') return { state: ticket?.state ?? 'expired' }
    const { uid = '', grant } = ticket
    ticket.grant = undefined
    const account = this.accounts.find('id', uid)
    if (!account || !grant) return { state: 'expired' }
    return {
      state: 'confirmed',
      grant: { ...grant, properties: this.accounts.properties(account) },
    }
  }
}
