import { randomBytes, randomInt } from 'node:crypto'
import type { AddressInfo, TokenGrant } from '@/types/server'
import { plainName } from '@/utils/plain-name'
import { build, type Database } from './database.js'
import { Limiter } from './limiter.js'

export interface Account {
  id: string
  username: string
  nickname: string
  /** A colour such as "#DD3B44", or a picture's address. */
  avatar: string
  email: string | null
  phone: string | null
  password: string | null
  apple_id: string | null
  huawei_id: string | null
  wechat_id: string | null
  /** JSON texts. */
  wx_info: string
  address: string
  time: number
}

declare module './database.js' {
  interface Tables {
    users: Account
    follows: { follower: string; followed: string; time: number }
  }
}

/** A colour or the address of a picture. */
export const AVATAR = /^(#[0-9a-f]{3,8}|https?:\/\/\S+)$/i

/** Each finds one account at most. */
type Key =
  'id' | 'username' | 'nickname' | 'email' | 'phone' | 'apple_id' | 'huawei_id' | 'wechat_id'

/**
 * Removes what a feature keeps of a user. Files cannot be rolled back: what it answers is done once
 * the account is gone for good.
 */
type Farewell = (uid: string, account: Account) => (() => Promise<void>) | undefined

export class Accounts {
  private readonly farewells: Farewell[] = []
  private readonly homes: Limiter

  constructor(
    private readonly db: Database,
    private readonly now: () => number,
  ) {
    this.homes = new Limiter(now, 1, 30 * 24 * 60 * 60_000)
    db.migrate('accounts', [
      `CREATE TABLE users (
        id TEXT PRIMARY KEY,
        username TEXT NOT NULL UNIQUE,
        nickname TEXT NOT NULL UNIQUE COLLATE NOCASE,
        avatar TEXT NOT NULL,
        email TEXT UNIQUE,
        phone TEXT UNIQUE,
        password TEXT,
        apple_id TEXT UNIQUE,
        huawei_id TEXT UNIQUE,
        wechat_id TEXT UNIQUE,
        wx_info TEXT NOT NULL,
        address TEXT NOT NULL,
        time INTEGER NOT NULL
      );
      CREATE TABLE follows (
        follower TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
        followed TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
        time INTEGER NOT NULL,
        PRIMARY KEY (follower, followed)
      );
      CREATE INDEX follows_followed ON follows (followed);`,
    ])
  }

  find(key: Key, value: string): Account | undefined {
    return this.db.first(build.selectFrom('users').selectAll().where(key, '=', value))
  }

  /** The account of an e-mail address, a phone number or a user name. */
  named(name: string): Account | undefined {
    if (name.includes('@')) return this.find('email', name.toLowerCase())
    return this.find('phone', name) ?? this.find('username', name)
  }

  /** Notes that the user is signed in at this caller. */
  meet(uid: string, caller: string): void {
    const home = `${caller} ${uid}`
    if (!this.homes.isFull(home)) this.homes.count(home)
  }

  /** Whether the account of that name has been signed in at this caller lately. */
  isAtHome(name: string, caller: string): boolean {
    const account = this.named(name)
    return account !== undefined && this.homes.isFull(`${caller} ${account.id}`)
  }

  private freeName(key: 'username' | 'nickname', wish: string, other: () => string): string {
    let name = wish || other()
    while (this.find(key, name)) name = other()
    return name
  }

  /** A taken nickname gets a number: whoever registers can change it, but not guess a free one. */
  create(info: Partial<Account>): Account {
    const wish = plainName(info.nickname ?? '').slice(0, 40) || 'Nomra用户'
    const account: Account = {
      avatar: '',
      email: null,
      phone: null,
      password: null,
      apple_id: null,
      huawei_id: null,
      wechat_id: null,
      wx_info: '{}',
      address: '{}',
      ...info,
      id: randomBytes(12).toString('hex'),
      username: this.freeName('username', info.username ?? '', () =>
        randomBytes(4).toString('hex'),
      ),
      nickname: this.freeName('nickname', wish, () => wish + randomInt(1000, 1_000_000)),
      time: this.now(),
    }
    this.db.run(build.insertInto('users').values(account))
    return account
  }

  update(uid: string, info: Partial<Account>): void {
    this.db.run(build.updateTable('users').set(info).where('id', '=', uid))
  }

  private countFollows(key: 'follower' | 'followed', uid: string): number {
    const count = build
      .selectFrom('follows')
      .select((row) => row.fn.countAll<number>().as('number'))
      .where(key, '=', uid)
    return this.db.first(count)?.number ?? 0
  }

  follows(follower: string, followed: string): boolean {
    const row = build
      .selectFrom('follows')
      .select('time')
      .where('follower', '=', follower)
      .where('followed', '=', followed)
    return this.db.first(row) !== undefined
  }

  /** JSON text: how many the user follows, and how many follow the user. */
  statistic(uid: string): string {
    return JSON.stringify({
      followee: this.countFollows('follower', uid),
      follower: this.countFollows('followed', uid),
    })
  }

  properties(account: Account): TokenGrant['properties'] {
    const address: AddressInfo = JSON.parse(account.address)
    return {
      id: account.id,
      username: account.username,
      nickname: account.nickname,
      avatar: account.avatar,
      email: account.email ?? '',
      phone: account.phone ?? '',
      huaweiId: account.huawei_id ?? '',
      appleId: account.apple_id ?? '',
      wxInfo: account.wx_info,
      statistic: this.statistic(account.id),
      addrInfo: address,
    }
  }

  /** Features remove here what they keep of a user, in one transaction with the account. */
  onClose(farewell: Farewell): void {
    this.farewells.push(farewell)
  }

  async close(uid: string): Promise<void> {
    const account = this.find('id', uid)
    if (!account) return
    const rest = this.db.write(() => {
      const farewells = this.farewells.map((farewell) => farewell(uid, account))
      this.db.run(build.deleteFrom('users').where('id', '=', uid))
      return farewells
    })
    this.homes.clearEnding(` ${uid}`)
    this.db.emptyLog()
    await Promise.all(rest.map((work) => work?.()))
  }
}
