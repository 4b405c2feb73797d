import { useEffect } from 'react'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { takeOverClaims } from './claimsElsewhere'

/** Claims rewards of an account: what was claimed on another device is neither offered nor paid again. */
export function useClaimOnce(): (claim: () => void) => void | Promise<void> {
  const who = useWhoPlays()

  // biome-ignore lint/correctness/useExhaustiveDependencies: the claims differ for each player
  useEffect(() => void takeOverClaims(), [who])

  return (claim) => (who.kind === 'guest' ? claim() : takeOverClaims().then(claim))
}
