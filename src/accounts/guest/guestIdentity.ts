import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { playerKey } from '../../shell/storage/playerShelves'
import { readText } from '../../shell/storage/storage'
import { fnv1a32 } from './fnv1a32'

/** A seat kept for a guest; whoever saves it adds fields of its own. */
export type ReconnectTokenRecord = { expiresAt: string; [field: string]: unknown }
export type ReconnectTokens = Record<string, ReconnectTokenRecord>
export type GuestIdentity = {
  guestId: string
  /** Empty until the guest chooses one; `guestDisplayName` is what others see. */
  displayName: string
  reconnectTokens: ReconnectTokens
}

const KEY = 'velmora304.guestIdentity.v1'

export function pruneExpiredReconnectTokens(tokens: ReconnectTokens): ReconnectTokens {
  const now = Date.now()
  return Object.fromEntries(Object.entries(tokens).filter(([, { expiresAt }]) => Date.parse(expiresAt) > now))
}

const token = v.objectWithRest({ expiresAt: v.string() }, v.unknown())
const tokens = v.pipe(
  v.fallback(v.record(v.string(), v.unknown()), {}),
  v.transform((stored): ReconnectTokens => {
    const readable = Object.entries(stored).flatMap(([key, value]) => {
      const parsed = v.safeParse(token, value)
      return parsed.success ? [[key, parsed.output] as const] : []
    })
    return pruneExpiredReconnectTokens(Object.fromEntries(readable))
  }),
)
const schema = v.object({ guestId: v.string(), displayName: v.string(), reconnectTokens: tokens })

export function newGuestId(): string {
  try {
    return crypto.randomUUID()
  } catch {
    // pages without a secure address have no such generator
    return `g_${Math.random().toString(36).slice(2)}_${Date.now().toString(36)}`
  }
}

export const newGuestIdentity = (): GuestIdentity => ({ guestId: newGuestId(), displayName: '', reconnectTokens: {} })

/** Who plays on this device while nobody is signed in. */
export const guestIdentityRecord = createLocalRecord<GuestIdentity>({ key: KEY, schema, initial: newGuestIdentity })

export function readGuestIdentity(keyOf = playerKey): GuestIdentity | undefined {
  try {
    const parsed = v.safeParse(schema, JSON.parse(readText(keyOf(KEY)) ?? ''))
    return parsed.success ? parsed.output : undefined
  } catch {
    return undefined
  }
}

export const saveGuestIdentity = (identity: GuestIdentity) => void guestIdentityRecord.write(identity)

export function loadOrCreateGuestIdentity(): GuestIdentity {
  const identity = guestIdentityRecord.read()
  if (!readGuestIdentity()) saveGuestIdentity(identity)
  return identity
}

export function guestDisplayName({ guestId, displayName }: Pick<GuestIdentity, 'guestId' | 'displayName'>): string {
  if (displayName.trim()) return displayName
  return `Guest ${String((fnv1a32(guestId) % 9999) + 1).padStart(4, '0')}`
}

/** Nobody chose this name: an account's own one may take its place. */
export const isNumberedGuest = (name: string): boolean => /^Guest \d{4}$/.test(name)
