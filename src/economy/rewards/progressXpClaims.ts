import * as v from 'valibot'
import { authStore } from '../../accounts/session/authStore'
import { callProcedure } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { refreshSignedInWallet } from '../wallet/sharedWallets'

/** Claims of missions and season tiers whose XP the account has not received yet. */
const pendingClaims = createLocalRecord<readonly string[]>({
  key: 'velmora304.progressXp.open.v1',
  schema: v.array(v.string()),
  initial: () => [],
})

const currentUserId = () => authStore.getSnapshot().user?.id

export const storeXpClaim = (claim: string) => void pendingClaims.update((claims) => [...claims, claim])

/** Sends all stored claims. The server pays each one only once. */
export async function submitPendingXpClaims(userId: string): Promise<void> {
  const claims = pendingClaims.read()
  if (claims.length === 0 || currentUserId() !== userId) return
  const result = v.object({ xp_total: v.number() })
  const replies = await Promise.all(
    claims.map((claim) => callProcedure('claim_progress_xp_v1', { p_claim: claim }, result)),
  )
  const sentClaims = claims.filter((_, index) => replies[index]?.ok)
  // Another player may have signed in since the request.
  if (sentClaims.length === 0 || currentUserId() !== userId) return
  pendingClaims.update((claims) => claims.filter((claim) => !sentClaims.includes(claim)))
  refreshSignedInWallet(userId)
}
