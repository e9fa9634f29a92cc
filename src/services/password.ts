import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

const DIGEST_LENGTH = 31

/** What the server gets in place of a password. */
export const digestPassword = (password: string): string =>
  bytesToHex(sha256(utf8ToBytes(password))).slice(0, DIGEST_LENGTH)
