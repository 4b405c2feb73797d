import { useState } from 'react'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { ButtonLink } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import { MatchSummaryBody } from '../../table/summary/MatchSummaryBody'
import { type KestaniMatchSummaryEnvelope, kestaniRewardReport } from '../handOff/matchSummary'
import { KestaniRewardCard } from './KestaniRewardCard'
import { isVictory, tellKestaniMatch } from './tellKestaniMatch'

const { routes } = PRODUCTS.kestani29

/** How a match of 29 went, what it has brought, and the ways on. */
export function KestaniMatchSummary({ summary }: { summary: KestaniMatchSummaryEnvelope }) {
  const [content] = useState(() => tellKestaniMatch(summary))
  const rematch = summary.tier ? `${routes.play}?tier=${summary.tier.toLowerCase()}` : routes.play
  const wallet = usePlayerWallet()
  const { userId = wallet.userId } = summary
  const isSignedIn = wallet.userId !== null && wallet.userId === userId
  const reward = useMatchReward({
    ...kestaniRewardReport(summary),
    isSignedIn,
    authUserId: wallet.userId,
    enabled: isSignedIn && summary.matchId !== null,
  })
  return (
    <MatchSummaryBody
      content={content}
      closing={
        <>
          {isSignedIn && reward.kind !== 'off' && (
            <KestaniRewardCard reward={reward} wallet={wallet} isWon={isVictory(summary)} />
          )}
          <nav className="ms-ctas">
            <ButtonLink tone="gold" to={rematch} data-testid="kestani29-ms-cta-rematch">
              ↻ Rematch
            </ButtonLink>
            <ButtonLink to={routes.lobby} data-testid="kestani29-ms-cta-lobby">
              ⌂ Back to Lobby
            </ButtonLink>
            <ButtonLink to={routes.home} data-testid="kestani29-ms-cta-home">
              ✦ Landing
            </ButtonLink>
          </nav>
        </>
      }
    />
  )
}
