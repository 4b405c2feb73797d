import * as v from 'valibot'
import { authStore } from '../../accounts/session/useAuth'
import { ownerId, whoPlays } from '../../accounts/session/whoPlays'
import { callProcedure } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { refreshSignedInWallet } from '../wallet/sharedWallets'

/** XP of missions and season tiers that the player's account has not received yet. */
const openClaims = createLocalRecord<readonly string[]>({
  key: 'velmora304.progressXp.open.v1',
  schema: v.array(v.string()),
  initial: () => [],
})

const playerHere = () => authStore.getSnapshot().user?.id

/** An account's XP is the server's, so it must hear of what was claimed here. A guest has no other XP than the device's. */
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

/** Sends what is still owed; each claim is paid once, however often it is sent. */
export async function collectProgressXp(userId: string): Promise<void> {
  const claims = openClaims.read()
  if (claims.length === 0 || playerHere() !== userId) return
  const answer = v.object({ xp_total: v.number() })
  const replies = await Promise.all(
    claims.map((claim) => callProcedure('claim_progress_xp_v1', { p_claim: claim }, answer)),
  )
  const settled = claims.filter((_, index) => replies[index]?.ok)
  // Another player's claims may lie there by now.
  if (settled.length === 0 || playerHere() !== userId) return
  openClaims.update((claims) => claims.filter((claim) => !settled.includes(claim)))
  refreshSignedInWallet(userId)
}
