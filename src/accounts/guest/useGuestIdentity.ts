import { useEffect } from 'react'
import { useLocalRecord } from '../../shell/storage/localRecord'
import {
  type GuestIdentity,
  guestIdentityRecord,
  loadOrCreateGuestIdentity,
  newGuestIdentity,
  pruneExpiredReconnectTokens,
  type ReconnectTokenRecord,
} from './guestIdentity'
import { validateDisplayName } from './validateDisplayName'

const operations = {
  setDisplayName(name: string): { ok: true } | { ok: false; reason: string } {
    const validation = validateDisplayName(name)
    if (!validation.valid) return { ok: false, reason: validation.reason }
    guestIdentityRecord.update((identity) => ({ ...identity, displayName: validation.sanitized }))
    return { ok: true }
  },
  saveReconnectToken(key: string, record: ReconnectTokenRecord) {
    guestIdentityRecord.update((identity) => ({
      ...identity,
      reconnectTokens: { ...pruneExpiredReconnectTokens(identity.reconnectTokens), [key]: record },
    }))
  },
  getReconnectToken: (key: string): ReconnectTokenRecord | undefined =>
    pruneExpiredReconnectTokens(guestIdentityRecord.read().reconnectTokens)[key],
  clearReconnectToken(key: string) {
    const { [key]: removedToken, ...others } = guestIdentityRecord.read().reconnectTokens
    if (removedToken) guestIdentityRecord.update((identity) => ({ ...identity, reconnectTokens: others }))
  },
  /** Creates a new guest. The old guest's wallet and reserved seats are not transferred. */
  resetGuest: () => void guestIdentityRecord.write(newGuestIdentity()),
}

/** Returns the device's guest and functions that change it. */
export function useGuestIdentity(): { identity: GuestIdentity } & typeof operations {
  const identity = useLocalRecord(guestIdentityRecord)
  // Saves the guest on the device, also when a sign-out creates a new guest while the page is open.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each new guest
  useEffect(() => {
    loadOrCreateGuestIdentity()
  }, [identity])
  return { identity, ...operations }
}
