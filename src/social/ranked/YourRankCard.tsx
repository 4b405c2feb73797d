/*
 * Shows the player's own standing: division, rating, position, progress to the next division and
 * game counts. All values are derived from the props on each render. Two cases are kept apart:
 * until the ladder is known, texts are dashes, a hint or empty, while a player known to have no
 * rank gets the values of a beginner.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { StatList } from '../../shell/controls/StatList'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { DivisionBadge, divisionColour } from './DivisionBadge'
import { divisionForRating, divisionProgress, FIRST_RATING, nextDivision, rankPositionLabel } from './rankedDivisions'
import type { PlayerRank } from './rankedService'

type YourRankCardProps = {
  /** `null` if the player has no rank in this season. */
  myRank: PlayerRank | null
  /** False until the ladder is loaded. The card shows dashes meanwhile. */
  isKnown: boolean
  /**
   * Only adds the sign-in link; the rest of the card does not depend on it.
   */
  isSignedOut: boolean
}

export function YourRankCard({ myRank, isKnown, isSignedOut }: YourRankCardProps) {
  // A player without a rank is shown with the first rating, and the division follows from it. The
  // panel takes its colour from this division even before the ladder is known, while the badge and
  // the name wait for `isKnown`.
  const rating = myRank?.rating ?? FIRST_RATING
  const division = myRank?.division ?? divisionForRating(rating)
  // There is no next division at the top, and the label then says so. Otherwise it shows the
  // distance: with a next minimum of 1200, a rating of 1150 gives 50 LP. The distance never goes
  // below 0.
  const next = nextDivision(division.id)
  // Turns the fraction into a whole percentage, for example 0.426 into 43. Without a rank the bar
  // stays empty.
  const percent = myRank ? Math.round(divisionProgress(rating) * 100) : 0
  const winRate = myRank?.winRatePct ?? null
  // The default applies when there is no rank, so the counts are 0 once the ladder is known and a
  // dash before. The win rate has no such default and stays a dash without a rank.
  const countText = (count = 0) => (isKnown ? formatCount(count) : '—')

  return (
    <Panel className="ranked-mine" style={divisionColour(division)} data-testid="ranked-myrank-card">
      <header>
        <h2 className="v-heading">Your Rank</h2>
        {isSignedOut && (
          <ButtonLink to={currentProduct().routes.signIn} size="small" data-testid="ranked-signin">
            Sign in to earn LP
          </ButtonLink>
        )}
      </header>
      <div className="v-note ranked-mine-standing">
        {isKnown && <DivisionBadge division={division} />}
        <div>
          <strong className="v-heading" data-testid="ranked-myrank-division">
            {isKnown ? division.id : '—'}
          </strong>
          <span data-testid="ranked-myrank-rating">
            {isKnown && `${rating} LP · peak ${myRank?.ratingPeak ?? FIRST_RATING}`}
          </span>
          <span data-testid="ranked-myrank-position">
            {isKnown
              ? rankPositionLabel(myRank?.rank ?? null, myRank?.totalRanked ?? 0)
              : 'Shows once the ladder has loaded'}
          </span>
        </div>
      </div>
      <div className="v-note ranked-progress">
        <ProgressBar
          className="ranked-progress-track"
          label="Progress to next division"
          value={percent}
          fillTestId="ranked-progress-fill"
        />
        <span data-testid="ranked-progress-label">
          {isKnown && (next ? `${Math.max(0, next.min - rating)} LP to ${next.id}` : 'Top tier reached')}
        </span>
      </div>
      <StatList
        stats={[
          { label: 'Games', value: countText(myRank?.gamesPlayed), testId: 'ranked-stat-games' },
          { label: 'Wins', value: countText(myRank?.gamesWon), testId: 'ranked-stat-wins' },
          {
            label: 'Win %',
            value: winRate === null ? '—' : `${winRate.toFixed(1)}%`,
            testId: 'ranked-stat-winrate',
          },
        ]}
      />
    </Panel>
  )
}
