/*
 * Loads the ranked ladder once for the whole page and hands its parts to the season banner, the
 * player's rank card, the divisions and the board. `RankedPage` only follows the session, and
 * `RankedContent` holds the data. Loading and error states are shared, so the parts agree on
 * whether the data is known.
 */
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { DivisionLadder } from '../ranked/DivisionLadder'
import { divisionForRating, FIRST_RATING } from '../ranked/rankedDivisions'
import { SeasonBanner } from '../ranked/SeasonBanner'
import { TopPlayers } from '../ranked/TopPlayers'
import { useRankedLadder } from '../ranked/useRankedLadder'
import { YourRankCard } from '../ranked/YourRankCard'
import '../ranked/Ranked.css'

/** The ranked ladder of the season, with the player's own rank. */
export function RankedPage() {
  const { status, user } = useAuth()
  const isPlayerKnown = status !== 'loading'
  const playerId = user?.id ?? null
  // The key changes when the session becomes known or the user changes. The content then starts
  // afresh, so one player's rank is never shown to another.
  return <RankedContent key={`${isPlayerKnown} ${playerId}`} isPlayerKnown={isPlayerKnown} />
}

function RankedContent({ isPlayerKnown }: { isPlayerKnown: boolean }) {
  const identity = useIdentity()
  const ladder = useRankedLadder(isPlayerKnown)
  const { season, myRank } = ladder
  // While loading or after an error, no division is marked. Once the data is known, a player
  // without a rank gets the division of `FIRST_RATING`.
  const isKnown = !ladder.loading && ladder.error === null
  const { lobby, play } = currentProduct().routes
  return (
    <PremiumPageShell
      title="Ranked Ladder"
      subtitle={season?.displayName ?? (ladder.loading ? 'Loading season…' : '')}
      backTo={lobby}
      backLabel="Lobby"
      noScroll
      testId="ranked-page"
    >
      <div className="v-body ranked" data-testid="ranked-root">
        <SeasonBanner season={season} onOver={ladder.retry} />
        <div className="ranked-cards">
          <YourRankCard
            myRank={myRank}
            isKnown={isKnown && identity.kind !== 'unknown'}
            isSignedOut={identity.kind === 'guest'}
          />
          <DivisionLadder current={isKnown ? (myRank?.division ?? divisionForRating(FIRST_RATING)) : null} />
        </div>
        <TopPlayers ladder={ladder} />
        <ButtonLink to={play} tone="gold" className="v-sheen ranked-play" data-testid="ranked-play-cta">
          Play Ranked Match →
        </ButtonLink>
      </div>
    </PremiumPageShell>
  )
}
