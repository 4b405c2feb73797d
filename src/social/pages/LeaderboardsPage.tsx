/*
 * Switches between the hub, where a ladder is chosen, and the details of one ladder. The id of the
 * open part selects a scope, and scope and period together determine the snapshot that
 * `LadderDetail` shows. The period and the selected player are kept here, above both views, so the
 * period survives a change of ladder. The player card lies outside the two views and opens as soon
 * as a player is set.
 */
import { useMemo, useState } from 'react'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { HeroHead } from '../../shell/controls/HeroHead'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { currentProduct } from '../../shell/product/product'
import { seedDemoLadder } from '../ladder/demoLadder'
import { LADDER_SCOPES } from '../ladder/ladderCatalogue'
import { buildLadderSnapshot, type LadderPeriodId } from '../ladder/ladderSnapshot'
import { LadderDetail } from '../leaderboards/LadderDetail'
import type { PodiumEntry } from '../leaderboards/LeaderboardPodium'
import { PlayerShowcaseCard } from '../leaderboards/PlayerShowcaseCard'
import { ScopeHub } from '../leaderboards/ScopeHub'
import '../leaderboards/Leaderboards.css'

/**
 * The regional ladder needs a region, and the page offers no choice of one.
 */
const DEFAULT_REGION = 'IN'

/** Page with several ladders. They rank sample players until there are enough real ones. */
export function LeaderboardsPage() {
  const { openId, open, close } = useOpenPart()
  // An id that is not in the catalogue finds nothing, and the page shows the hub.
  const scope = LADDER_SCOPES.find(({ id }) => id === openId)
  const [period, setPeriod] = useState<LadderPeriodId>('all_time')
  // `null` means that the player card is closed; closing it sets this back.
  const [player, setPlayer] = useState<PodiumEntry | null>(null)
  const { lobby, leaderboards } = currentProduct().routes

  const liveScope = scope?.liveScope ?? null
  // Built again only when the ladder or the period changes, so opening a player card does not
  // recompute the ranks. `Date.now()` is read at that moment too: the snapshot does not move on
  // with the clock while the ladder stays open.
  const snapshot = useMemo(() => {
    // No ladder is open, or the chosen one is not live, so there is nothing to rank.
    if (!liveScope) return null
    // Only the regional ladder is limited to a region. The others pass `undefined`.
    const region = liveScope === 'regional' ? DEFAULT_REGION : undefined
    return buildLadderSnapshot(seedDemoLadder(), liveScope, period, Date.now(), undefined, region)
  }, [liveScope, period])

  return (
    <PremiumPageShell
      title={scope?.title ?? 'Leaderboards'}
      subtitle={scope ? `${scope.title} ladder` : 'Skill, never stakes.'}
      backTo={lobby}
      noScroll
      actions={<Chip>Sample players</Chip>}
      hasBottomDock={!scope}
      testId="leaderboards-page"
    >
      <div hidden aria-hidden="true" data-testid="leaderboards-design-header">
        <span>Discovery · Rankings</span>
        <b>Leaderboards</b>
        <p>Pure skill — rank is a measure of recorded matches. No coin staking, no real-money entry.</p>
        <p>
          Rankings update from match results. No coin staking, no real-money entry — your rank is purely a measure of
          skill across recorded matches.
        </p>
      </div>
      <div className="v-body ladders" data-testid="leaderboards-stage">
        {scope && snapshot ? (
          <>
            <Button
              size="small"
              className="ladders-back"
              aria-label="Back to leaderboards overview"
              onClick={close}
              data-testid="leaderboards-detail-back"
            >
              ← All Ladders
            </Button>
            <LadderDetail scope={scope} snapshot={snapshot} onPeriod={setPeriod} onPlayer={setPlayer} />
          </>
        ) : (
          <>
            <HeroHead
              title={<span data-testid="leaderboards-overview-title">Choose a Ladder</span>}
              aside="Pick a ladder to view ranks, podiums, and your position. Rank is a measure of recorded matches — no coin staking, no real-money entry."
            />
            <ScopeHub onPick={({ id }) => open(id)} />
            <PremiumBottomDock activeRoute={leaderboards} testId="leaderboards-premium-dock" />
          </>
        )}
      </div>
      <PlayerShowcaseCard open={player !== null} entry={player} onClose={() => setPlayer(null)} />
    </PremiumPageShell>
  )
}
