/*
 * Draws the matches of a bracket as one column per round. The matches are grouped by their round
 * index, each gets a title from `roundName`, and a match box shows its two pairs with points,
 * winner and status. The player's id and the function for names are handed down unchanged to the
 * pair rows, where they are used.
 */
import type { EventMatchRow } from './bracketRows'
import { roundName } from './roundName'

/** The local player's id, and a function that returns the name of a player. */
export type PlayerNameProps = { playerId: string | null; nameOf: (id: string | null) => string }
type LiveBracketRoundsProps = PlayerNameProps & { matches: readonly EventMatchRow[] }

/** The matches of a bracket, with one column for each round. */
export function LiveBracketRounds({ matches, ...names }: LiveBracketRoundsProps) {
  // A Set keeps the order in which values first appear, so the columns follow the order of
  // `matches` and are not sorted here. Rounds without matches get no column.
  const rounds = [...new Set(matches.map((match) => match.round_index))]
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: scrolling by keyboard
    <div className="lbp-rounds" data-testid="lbp-rounds" tabIndex={0} role="group" aria-label="Rounds of the bracket">
      {rounds.map((round) => {
        const roundMatches = matches.filter((match) => match.round_index === round)
        const titles = roundMatches.map((match) => matchTitle(match, roundMatches.length))
        // A title is useful only if it tells matches apart. A round with one match, or with the
        // same title for all, shows none; a final next to a match for third place shows both.
        const hasDifferentTitles = new Set(titles).size > 1
        return (
          <div key={round} className="lbp-round" data-testid={`lbp-round-${round}`}>
            <h4 className="v-note">Round {round + 1}</h4>
            {roundMatches.map((match, n) => (
              <MatchBox key={match.id} match={match} title={hasDifferentTitles ? titles[n] : undefined} {...names} />
            ))}
          </div>
        )
      })}
    </div>
  )
}

/**
 * Each match has two pairs, so a round with two matches is passed on as four pairs.
 */
const matchTitle = ({ phase_key, round_index, match_index }: EventMatchRow, matchesOfRound: number) =>
  roundName({ phaseKey: phase_key, round: round_index, place: match_index, pairs: 2 * matchesOfRound })

/** `title` distinguishes matches of the same round, such as the final and the match for third place. */
function MatchBox({ match, title, ...names }: PlayerNameProps & { match: EventMatchRow; title?: string }) {
  const testId = `lbp-match-${match.id}`
  // A forfeited match with a winner keeps its status text. Without a winner it reads "not played".
  return (
    <div className="v-row v-note lbp-match" data-status={match.status} data-testid={testId}>
      <PairRow
        players={[match.p1_user_id, match.p1_partner_user_id]}
        {...names}
        points={match.score_data?.p1Points}
        isWinner={match.winner_pair === 'p1'}
        testId={`${testId}-p1`}
      />
      <PairRow
        players={[match.p2_user_id, match.p2_partner_user_id]}
        {...names}
        points={match.score_data?.p2Points}
        isWinner={match.winner_pair === 'p2'}
        testId={`${testId}-p2`}
      />
      <p className="lbp-match-status">
        {title && `${title} · `}
        <span data-testid={`${testId}-status`}>
          {match.status === 'forfeited' && !match.winner_pair ? 'not played' : match.status}
        </span>
      </p>
    </div>
  )
}

type PairRowProps = PlayerNameProps & {
  /**
   * Null marks an empty place. It still goes through `nameOf`, which supplies the text for it.
   */
  players: [first: string | null, partner: string | null]
  /**
   * Left out while there is no score. The row compares with undefined, so a score of 0 is still
   * shown.
   */
  points?: number
  isWinner: boolean
  testId: string
}

function PairRow({ players, playerId, nameOf, points, isWinner, testId }: PairRowProps) {
  // The check for null matters: for a signed-out visitor, `includes(null)` would match a missing
  // partner and mark a stranger's pair as the visitor's own.
  const isOwn = playerId !== null && players.includes(playerId)
  // `map` also passes the index and the array to `nameOf`, so that function must not gain optional
  // parameters without a change here.
  const pair = players.map(nameOf).join(' / ')
  // React would write false into a data attribute as the text "false". With `|| undefined` the
  // attribute is missing instead, so a style can test for its presence.
  return (
    <div className="lbp-pair" data-winner={isWinner || undefined} data-own={isOwn || undefined} data-testid={testId}>
      <span className="lbp-who v-line" title={pair}>
        {isWinner && '★ '}
        {pair}
      </span>
      {points !== undefined && <span className="lbp-points">{points}</span>}
    </div>
  )
}
