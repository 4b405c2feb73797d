import * as v from 'valibot'
import { authStore } from '../../accounts/session/useAuth'
import { ownerId, whoPlays } from '../../accounts/session/whoPlays'
import { callProcedure } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { refreshSignedInWallet } from '../wallet/sharedWallets'

/** Claims of missions and season tiers whose XP the account has not received yet. */
const openClaims = createLocalRecord<readonly string[]>({
  key: 'velmora304.progressXp.open.v1',
  schema: v.array(v.string()),
  initial: () => [],
})

const playerHere = () => authStore.getSnapshot().user?.id

/** Stores a claim, to be sent to the server, which manages an account's XP. Guests have XP only on their device. */
export function claimProgressXp(claim: string): void {
  const owner = ownerId(whoPlays())
  if (!owner) return
  openClaims.update((claims) => [...claims, claim])
  void collectProgressXp(owner)
}

if (typeof window !== 'undefined')
  window.addEventListener('online', () => {
    const userId = playerHere()
    if (userId) void collectProgressXp(userId)
  })

/** Sends all stored claims. The server pays each one only once. */
export async function collectProgressXp(userId: string): Promise<void> {
  const claims = openClaims.read()
  if (claims.length === 0 || playerHere() !== userId) return
  const answer = v.object({ xp_total: v.number() })
  const replies = await Promise.all(
    claims.map((claim) => callProcedure('claim_progress_xp_v1', { p_claim: claim }, answer)),
  )
  const settled = claims.filter((_, index) => replies[index]?.ok)
  // Another player may have signed in since the request.
  if (settled.length === 0 || playerHere() !== userId) return
  openClaims.update((claims) => claims.filter((claim) => !settled.includes(claim)))
  refreshSignedInWallet(userId)
}
