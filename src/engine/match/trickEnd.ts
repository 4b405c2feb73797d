import type { EarlyHandEnd } from '../rules/handOutcome'
import { otherTeam, SEATS, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import {
  castHandContinuationVote,
  continuationVoteEnabled,
  expireContinuationVote,
  offerHandContinuationVote,
  type VoteDecision,
} from './continuationVote'
import type { MatchRefusal } from './matchState'
import { type MatchStep, momentIn, schedule } from './matchStep'
import { beginTurn } from './play'
import { isHandPlayedOut, scoreFullHand, scoreSettledHand, settledOutcome } from './scoring'

const VOTE_MS = 8000
/** The vote closes slightly after its deadline, so that votes sent at the last second still count. */
const VOTE_GRACE_MS = 30

/**
 * Clears the trick. Then the next trick starts, the hand is scored, or the losing team votes on playing out a decided
 * hand.
 */
export function clearTrick(step: MatchStep): void {
  const { match } = step
  match.trick = []
  match.collecting = null
  match.trickClearsAtMs = null
  step.effects.push({ kind: 'trickCleared' })
  const settled = settledOutcome(match)
  if (isHandPlayedOut(match)) scoreFullHand(step)
  else if (!settled) leadNextTrick(step)
  else if (continuationVoteEnabled('casual', match.settings.continuationVote)) offerVote(step, settled)
  else scoreSettledHand(step, settled)
}

function leadNextTrick(step: MatchStep): void {
  const last = step.match.completedTricks.at(-1)
  if (last) beginTurn(step, last.winner)
}

function offerVote(step: MatchStep, settled: EarlyHandEnd): void {
  const { match } = step
  const losers = settled.winningTeam ? otherTeam(settled.winningTeam) : settled.bidderTeam
  const seats = SEATS.filter((seat) => TEAM_OF_SEAT[seat] === losers)
  const before = match.vote
  match.settled = settled
  match.vote = offerHandContinuationVote(before, `qp-h${match.handNumber}`, seats, momentIn(step, VOTE_MS))
  if (match.vote !== before) schedule(step, VOTE_MS + VOTE_GRACE_MS, 'voteDeadline')
  followVote(step)
}

function followVote(step: MatchStep): void {
  const { vote, settled } = step.match
  if (vote.kind !== 'resolved' || !settled) return
  step.match.settled = null
  if (vote.resolution === 'stop') scoreSettledHand(step, settled)
  else leadNextTrick(step)
}

/** Records a vote. A bot copies the vote of its human partner. */
export function castVote(step: MatchStep, seat: SeatId, decision: VoteDecision): MatchRefusal | null {
  const { match } = step
  const before = match.vote
  match.vote = castHandContinuationVote(before, seat, decision)
  if (match.vote === before) return 'movedOn'
  if (match.vote.kind === 'awaiting_second_stop') {
    const partner = match.vote.losingTeamPlayers.find((loser) => loser !== seat)
    if (partner && match.computers[partner] && !match.computers[seat]) {
      schedule(step, 600 + step.random() * 500, { kind: 'copyVote', seat: partner, decision })
    }
  }
  followVote(step)
  return null
}

export function closeVote(step: MatchStep): void {
  const { vote } = step.match
  if (vote.kind === 'offered' || vote.kind === 'awaiting_second_stop') {
    step.match.vote = expireContinuationVote(vote, Math.max(step.now, vote.deadlineMs))
  }
  followVote(step)
}
