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
    const checked = validateDisplayName(name)
    if (!checked.valid) return { ok: false, reason: checked.reason }
    guestIdentityRecord.update((identity) => ({ ...identity, displayName: checked.sanitized }))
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
    const { [key]: cleared, ...others } = guestIdentityRecord.read().reconnectTokens
    if (cleared) guestIdentityRecord.update((identity) => ({ ...identity, reconnectTokens: others }))
  },
  /** A new guest: the wallet and the seats of the old one stay behind. */
  resetGuest: () => void guestIdentityRecord.write(newGuestIdentity()),
}

/** The device's guest, the same for every caller, and what can be changed about it. */
export function useGuestIdentity(): { identity: GuestIdentity } & typeof operations {
  const identity = useLocalRecord(guestIdentityRecord)
  // A guest may also come while the page is open: whoever signs out leaves it to one of whom nothing is stored yet.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another guest is to be stored, too
  useEffect(() => {
    loadOrCreateGuestIdentity()
  }, [identity])
  return { identity, ...operations }
}
