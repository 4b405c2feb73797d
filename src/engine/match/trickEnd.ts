import type { EarlyHandEnd } from '../rules/handOutcome'
import { otherTeam, SEATS, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import {
  castHandContinuationVote,
  continuationVoteEnabled,
  expireContinuationVote,
  offerHandContinuationVote,
  type VoteDecision,
} from './continuationVote'
import { type MatchDraft, schedule, timeAfter } from './matchDraft'
import type { MoveError } from './matchState'
import { beginTurn } from './play'
import { earlyOutcome, isHandPlayedOut, scoreFullHand, scoreSettledHand } from './scoring'

const VOTE_MS = 8000
/** The vote closes slightly after its deadline, so that votes sent just before the deadline still count. */
const VOTE_GRACE_MS = 30

/**
 * Clears the trick. Then the next trick starts, the hand is scored, or the losing team votes on playing out a decided
 * hand.
 */
export function clearTrick(step: MatchDraft): void {
  const { match } = step
  match.trick = []
  match.collecting = null
  match.trickClearsAtMs = null
  step.effects.push({ kind: 'trickCleared' })
  const earlyResult = earlyOutcome(match)
  if (isHandPlayedOut(match)) scoreFullHand(step)
  else if (!earlyResult) leadNextTrick(step)
  else if (continuationVoteEnabled('casual', match.settings.continuationVote)) startVote(step, earlyResult)
  else scoreSettledHand(step, earlyResult)
}

function leadNextTrick(step: MatchDraft): void {
  const lastTrick = step.match.completedTricks.at(-1)
  if (lastTrick) beginTurn(step, lastTrick.winner)
}

function startVote(step: MatchDraft, earlyResult: EarlyHandEnd): void {
  const { match } = step
  const losers = earlyResult.winningTeam ? otherTeam(earlyResult.winningTeam) : earlyResult.bidderTeam
  const seats = SEATS.filter((seat) => TEAM_OF_SEAT[seat] === losers)
  const before = match.vote
  match.earlyResult = earlyResult
  match.vote = offerHandContinuationVote(before, `qp-h${match.handNumber}`, seats, timeAfter(step, VOTE_MS))
  if (match.vote !== before) schedule(step, VOTE_MS + VOTE_GRACE_MS, 'voteDeadline')
  applyVoteResult(step)
}

function applyVoteResult(step: MatchDraft): void {
  const { vote, earlyResult } = step.match
  if (vote.kind !== 'resolved' || !earlyResult) return
  step.match.earlyResult = null
  if (vote.resolution === 'stop') scoreSettledHand(step, earlyResult)
  else leadNextTrick(step)
}

/** Records a vote. A bot copies the vote of its human partner. */
export function castVote(step: MatchDraft, seat: SeatId, decision: VoteDecision): MoveError | null {
  const { match } = step
  const before = match.vote
  match.vote = castHandContinuationVote(before, seat, decision)
  if (match.vote === before) return 'movedOn'
  if (match.vote.kind === 'awaiting_second_stop') {
    const partner = match.vote.losingTeamPlayers.find((loser) => loser !== seat)
    if (partner && match.bots[partner] && !match.bots[seat]) {
      schedule(step, 600 + step.random() * 500, { kind: 'copyVote', seat: partner, decision })
    }
  }
  applyVoteResult(step)
  return null
}

export function closeVote(step: MatchDraft): void {
  const { vote } = step.match
  if (vote.kind === 'offered' || vote.kind === 'awaiting_second_stop') {
    step.match.vote = expireContinuationVote(vote, Math.max(step.now, vote.deadlineMs))
  }
  applyVoteResult(step)
}
