import { useEffect } from 'react'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { importClaims } from './claimsFromOtherDevices'

/**
 * Returns a function that runs a claim after loading the claims from other devices, so that no reward is claimed twice.
 */
export function useClaimOnce(): (claim: () => void) => void | Promise<void> {
  const identity = useIdentity()

  // biome-ignore lint/correctness/useExhaustiveDependencies: the claims differ for each player
  useEffect(() => void importClaims(), [identity])

  return (claim) => (identity.kind === 'guest' ? claim() : importClaims().then(claim))
}
