import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { readText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'
import { fnv1a32 } from './fnv1a32'

/** A seat that is reserved for the guest. Callers can store additional fields. */
export type ReconnectTokenRecord = { expiresAt: string; [field: string]: unknown }
export type ReconnectTokens = Record<string, ReconnectTokenRecord>
export type GuestIdentity = {
  guestId: string
  /** Empty until the guest chooses a name. Use `guestDisplayName` for the name that others see. */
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
    const validTokens = Object.entries(stored).flatMap(([key, value]) => {
      const parsed = v.safeParse(token, value)
      return parsed.success ? [[key, parsed.output] as const] : []
    })
    return pruneExpiredReconnectTokens(Object.fromEntries(validTokens))
  }),
)
const schema = v.object({ guestId: v.string(), displayName: v.string(), reconnectTokens: tokens })

export function newGuestId(): string {
  try {
    return crypto.randomUUID()
  } catch {
    // `randomUUID` exists only on pages with HTTPS.
    return `g_${Math.random().toString(36).slice(2)}_${Date.now().toString(36)}`
  }
}

export const newGuestIdentity = (): GuestIdentity => ({ guestId: newGuestId(), displayName: '', reconnectTokens: {} })

/** The guest of this device, who plays while no account is signed in. */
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

/** Returns true for automatically assigned names, which an account's name may replace. */
export const isAutomaticGuestName = (name: string): boolean => /^Guest \d{4}$/.test(name)
