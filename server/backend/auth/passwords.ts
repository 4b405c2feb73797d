/*
 * Limits, hashes and compares passwords. A stored hash is text of the form scrypt:salt:hash, so a
 * comparison can read the salt back and repeat the derivation with it.
 */
import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { HttpError } from '../http/httpTypes'

export const MIN_PASSWORD = 8
/** Hosted backends have the same limit. */
const MAX_PASSWORD_BYTES = 72

const scryptHash = promisify<string, Buffer, number, Buffer>(scrypt)

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return `scrypt:${salt.toString('base64url')}:${(await scryptHash(password, salt, 32)).toString('base64url')}`
}

export async function isPassword(password: string, stored: string): Promise<boolean> {
  // Text without these parts gives an empty hash of 0 bytes, which never matches the 32 derived
  // ones.
  const [, salt = '', hash = ''] = stored.split(':')
  const expected = Buffer.from(hash, 'base64url')
  const actualHash = await scryptHash(password, Buffer.from(salt, 'base64url'), 32)
  // timingSafeEqual throws if the lengths differ, so they are compared first.
  return actualHash.length === expected.length && timingSafeEqual(actualHash, expected)
}

export function ensureValidPassword(password: string) {
  if (password.length < MIN_PASSWORD)
    throw new HttpError(422, 'weak_password', `Password should be at least ${MIN_PASSWORD} characters`)
  // Counts UTF-8 bytes: 40 times "é" makes 80 bytes and is rejected.
  if (Buffer.byteLength(password) > MAX_PASSWORD_BYTES)
    throw new HttpError(400, 'validation_failed', `Password cannot be longer than ${MAX_PASSWORD_BYTES} characters`)
}
