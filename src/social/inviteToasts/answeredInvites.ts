import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const MAX_IDS = 50

/**
 * Ids of the latest invites that the player has accepted or declined, or whose table has closed. An invite can arrive
 * again after that, because the sender's page repeats it if it receives no response. Other tabs hide an answered invite,
 * too.
 */
export const answeredInvites = createLocalRecord({
  key: 'velmora304.answeredInvites.v1',
  schema: v.fallback(v.array(v.string()), []),
  initial: (): string[] => [],
})

export function rememberAnsweredInvite(inviteId: string): void {
  answeredInvites.update((ids) => [...ids.filter((id) => id !== inviteId), inviteId].slice(-MAX_IDS))
}
