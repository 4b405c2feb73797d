import { useEffect } from 'react'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { takeOverClaims } from './claimsElsewhere'

/**
 * Returns a function that runs a claim after loading the claims from other devices, so that no reward is claimed twice.
 */
export function useClaimOnce(): (claim: () => void) => void | Promise<void> {
  const who = useWhoPlays()

  // biome-ignore lint/correctness/useExhaustiveDependencies: the claims differ for each player
  useEffect(() => void takeOverClaims(), [who])

  return (claim) => (who.kind === 'guest' ? claim() : takeOverClaims().then(claim))
}
