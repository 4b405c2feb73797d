import type { EventMatchRow } from './bracketRows'
import { playerName } from './liveBracketState'

type LiveBracketRoundsProps = { matches: readonly EventMatchRow[]; playerId: string | null }

/** One column for each round that has matches. */
export function LiveBracketRounds({ matches, playerId }: LiveBracketRoundsProps) {
  const rounds = [...new Set(matches.map((match) => match.round_index))]
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls must be reachable by keyboard
    <div className="lbp-rounds" data-testid="lbp-rounds" tabIndex={0} role="group" aria-label="Rounds of the bracket">
      {rounds.map((round) => (
        <div key={round} className="lbp-round" data-testid={`lbp-round-${round}`}>
          <h4 className="v-note">Round {round + 1}</h4>
          {matches
            .filter((match) => match.round_index === round)
            .map((match) => (
              <Match key={match.id} match={match} playerId={playerId} />
            ))}
        </div>
      ))}
    </div>
  )
}

function Match({ match, playerId }: { match: EventMatchRow; playerId: string | null }) {
  const testId = `lbp-match-${match.id}`
  return (
    <div className="v-row v-note lbp-match" data-status={match.status} data-testid={testId}>
      <Pair
        players={[match.p1_user_id, match.p1_partner_user_id]}
        playerId={playerId}
        points={match.score_data?.p1Points}
        isWinner={match.winner_pair === 'p1'}
        testId={`${testId}-p1`}
      />
      <Pair
        players={[match.p2_user_id, match.p2_partner_user_id]}
        playerId={playerId}
        points={match.score_data?.p2Points}
        isWinner={match.winner_pair === 'p2'}
        testId={`${testId}-p2`}
      />
      <span className="lbp-match-status" data-testid={`${testId}-status`}>
        {match.status}
      </span>
    </div>
  )
}

type PairProps = {
  players: [first: string | null, partner: string | null]
  playerId: string | null
  points?: number
  isWinner: boolean
  testId: string
}

function Pair({ players, playerId, points, isWinner, testId }: PairProps) {
  const isOwn = playerId !== null && players.includes(playerId)
  return (
    <div className="lbp-pair" data-winner={isWinner || undefined} data-own={isOwn || undefined} data-testid={testId}>
      <span className="lbp-who v-line">
        {isWinner && '★ '}
        {players.map((id) => playerName(id, playerId)).join(' / ')}
      </span>
      {points !== undefined && <span className="lbp-points">{points}</span>}
    </div>
  )
}
