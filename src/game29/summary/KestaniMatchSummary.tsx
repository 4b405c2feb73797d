import { useState } from 'react'
import { ownerId } from '../../accounts/session/whoPlays'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { ButtonLink } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import { MatchSummaryBody } from '../../table/summary/MatchSummaryBody'
import { type KestaniMatchSummaryEnvelope, kestaniRewardReport } from '../handOff/matchSummary'
import { KestaniEarned, KestaniRewardCard } from './KestaniRewardCard'
import { isVictory, tellKestaniMatch } from './tellKestaniMatch'

const { routes } = PRODUCTS.kestani29

/** How a match of 29 went, what it has brought, and the ways on. */
export function KestaniMatchSummary({ summary }: { summary: KestaniMatchSummaryEnvelope }) {
  const [content] = useState(() => tellKestaniMatch(summary))
  const rematch = summary.tier ? `${routes.play}?tier=${summary.tier.toLowerCase()}` : routes.play
  const wallet = usePlayerWallet()
  const here = ownerId(wallet.who)
  const { userId: owner = here } = summary
  const isOwn = here !== null && here === owner
  const reward = useMatchReward({
    ...kestaniRewardReport(summary),
    owner,
    enabled: isOwn && summary.matchId !== null,
  })
  return (
    <MatchSummaryBody
      content={content}
      afterScore={
        <div className="ms-earned">
          {isOwn && reward.kind !== 'off' && <KestaniEarned reward={reward} />}
          <ButtonLink tone="gold" to={rematch} replace data-testid="kestani29-ms-play-again">
            ↻ Rematch
          </ButtonLink>
        </div>
      }
      closing={
        <>
          {isOwn && reward.kind !== 'off' && (
            <KestaniRewardCard reward={reward} wallet={wallet} isWon={isVictory(summary)} />
          )}
          {/* All in place of the summary, which is shown once: Back would find no match. */}
          <nav className="ms-ctas">
            <ButtonLink tone="gold" to={rematch} replace data-testid="kestani29-ms-cta-rematch">
              ↻ Rematch
            </ButtonLink>
            <ButtonLink to={routes.lobby} replace data-testid="kestani29-ms-cta-lobby">
              ⌂ Back to Lobby
            </ButtonLink>
            <ButtonLink to={routes.home} replace data-testid="kestani29-ms-cta-home">
              ✦ Landing
            </ButtonLink>
          </nav>
        </>
      }
    />
  )
}
