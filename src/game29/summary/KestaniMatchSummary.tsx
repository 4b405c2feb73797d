/*
 * Shows a finished match and claims its reward only for the user to whom the match belongs. The
 * envelope becomes content for the shared summary body, while the wallet supplies the identity
 * that decides ownership. Ownership enables the reward hook, and the state of that hook feeds both
 * the line under the score and the card at the end.
 */
import { useState } from 'react'
import { ownerId } from '../../accounts/session/playerIdentity'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { ButtonLink } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import { MatchSummaryBody } from '../../table/summary/MatchSummaryBody'
import { type KestaniMatchSummaryEnvelope, kestaniRewardReport } from '../handOff/matchSummary'
import { buildKestaniSummary, isVictory } from './buildKestaniSummary'
import { KestaniEarnedCoins, KestaniRewardCard } from './KestaniRewardCard'

const { routes } = PRODUCTS.kestani29

/** The result of a match of Kestani 29, with its reward and links to the next match or the lobby. */
export function KestaniMatchSummary({ summary }: { summary: KestaniMatchSummaryEnvelope }) {
  // The initialiser runs only on the first render, so another `summary` passed to the same
  // instance would not change this content.
  const [content] = useState(() => buildKestaniSummary(summary))
  const rematch = summary.tier ? `${routes.play}?tier=${summary.tier.toLowerCase()}` : routes.play
  const wallet = usePlayerWallet()
  const currentUserId = ownerId(wallet.identity)
  // The default replaces only `undefined`: a summary without a user counts as the current user's.
  // With no current user, `isOwn` is false in any case.
  const { userId: owner = currentUserId } = summary
  const isOwn = currentUserId !== null && currentUserId === owner
  // Hooks must run on every render, so the reward is switched off with `enabled` instead of being
  // skipped. `owner` stands after the spread so that it overrides a value of that name in the
  // report.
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
          {isOwn && reward.kind !== 'off' && <KestaniEarnedCoins reward={reward} />}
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
          {/* These links replace the history entry. The summary is shown only once, so the browser's Back button would
              lead to an empty page. */}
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
