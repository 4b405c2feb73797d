import type { SeatId } from '../rules/seats'
import type { ContinuationVoteOffer } from '../view/tableView'

export type VoteDecision = 'continue' | 'stop'

interface VoteWithHandId {
  readonly handId: string
  readonly losingTeamPlayers: readonly [SeatId, SeatId]
  readonly decisions: Readonly<Partial<Record<SeatId, VoteDecision>>>
  readonly deadlineMs: number
}

/**
 * The vote on a hand that is decided before its last trick. The losing team votes on whether to play the remaining
 * tricks.
 */
export type HandContinuationVote =
  | { readonly kind: 'idle' }
  | ({ readonly kind: 'offered' | 'awaiting_second_stop' } & VoteWithHandId)
  | ({ readonly kind: 'resolved'; readonly resolution: VoteDecision } & VoteWithHandId)

type OpenVote = Extract<HandContinuationVote, { kind: 'offered' | 'awaiting_second_stop' }>

export const idleContinuationVote = (): HandContinuationVote => ({ kind: 'idle' })

export function continuationVoteEnabled(mode: string, featureEnabled: boolean): boolean {
  return featureEnabled && (mode === 'casual' || mode === 'private_casual')
}

function isOpen(vote: HandContinuationVote): vote is OpenVote {
  return vote.kind === 'offered' || vote.kind === 'awaiting_second_stop'
}

/** Starts the vote. There is one vote per hand: a second call with the same `handId` changes nothing. */
export function offerHandContinuationVote(
  vote: HandContinuationVote,
  handId: string,
  losingTeamPlayers: readonly SeatId[],
  deadlineMs: number,
): HandContinuationVote {
  const [first, second, ...others] = losingTeamPlayers
  if (!handId || !first || !second || first === second || others.length > 0) return vote
  if (vote.kind !== 'idle' && vote.handId === handId) return vote
  return { kind: 'offered', handId, losingTeamPlayers: [first, second], decisions: {}, deadlineMs }
}

function partnerIn(vote: OpenVote, seat: SeatId): SeatId | null {
  const [first, second] = vote.losingTeamPlayers
  if (seat === first) return second
  return seat === second ? first : null
}

/** Records a vote. The hand ends only if both partners vote to stop; a single vote to continue is enough to play on. */
export function castHandContinuationVote(
  vote: HandContinuationVote,
  seat: SeatId,
  decision: VoteDecision,
): HandContinuationVote {
  if (!isOpen(vote)) return vote
  const partner = partnerIn(vote, seat)
  if (!partner || vote.decisions[seat]) return vote
  const cast = { ...vote, decisions: { ...vote.decisions, [seat]: decision } }
  const partnerDecision = vote.decisions[partner]
  if (decision === 'continue') return { ...cast, kind: 'resolved', resolution: 'continue' }
  return partnerDecision
    ? { ...cast, kind: 'resolved', resolution: partnerDecision }
    : { ...cast, kind: 'awaiting_second_stop' }
}

export function expireContinuationVote(vote: HandContinuationVote, nowMs: number): HandContinuationVote {
  if (!isOpen(vote) || nowMs < vote.deadlineMs) return vote
  return { ...vote, kind: 'resolved', resolution: 'continue' }
}

export function continuationVoteOfferFor(vote: HandContinuationVote, viewerId: SeatId): ContinuationVoteOffer | null {
  if (!isOpen(vote)) return null
  const partner = partnerIn(vote, viewerId)
  if (!partner || vote.decisions[viewerId]) return null
  return {
    handId: vote.handId,
    viewerId,
    losingTeamPlayers: vote.losingTeamPlayers,
    deadlineMs: vote.deadlineMs,
    partnerHasVotedStop: vote.decisions[partner] === 'stop',
  }
}
