/**
 * The parts of a bracket in the demo tournament, which runs only in the browser. Real tournaments are seeded in the
 * database.
 */
export type BracketSide = 'winners' | 'losers' | 'grand_final'
export type Slot = 'A' | 'B'

export type BracketParticipant = {
  readonly id: string
  readonly displayName: string
  /** Position in the seeding. The strongest participant has seed 1. */
  readonly seed: number
  readonly rating?: number
  readonly isBot?: boolean
}

export type BracketMatch = {
  /** Consists of the side of the bracket, the round and the index in the round, such as `m-w-0-3`. */
  readonly id: string
  readonly roundIndex: number
  readonly matchIndex: number
  /** Part of the bracket that contains the match. Default: winners. */
  readonly side?: BracketSide
  readonly bestOf: number
  readonly status: 'pending' | 'scheduled' | 'bye' | 'completed' | 'forfeit'
  readonly participantA?: string
  readonly participantB?: string
  readonly winnerId?: string
  readonly loserId?: string
  readonly scoreA?: number
  readonly scoreB?: number
  readonly nextWinnerMatchId?: string
  readonly nextWinnerSlot?: Slot
  readonly nextLoserMatchId?: string
  readonly nextLoserSlot?: Slot
}

export type Bracket = {
  readonly format: 'single_elim' | 'double_elim' | 'round_robin'
  readonly participantCount: number
  readonly matches: readonly BracketMatch[]
  readonly roundsPerSide: { readonly winners: number; readonly losers?: number }
}

export type BracketErrorCode =
  | 'capacity_full'
  | 'duplicate_participant'
  | 'registration_closed'
  | 'registration_already_closed'
  | 'not_enough_participants'
  | 'tournament_not_in_progress'
  | 'no_bracket'
  | 'match_not_found'
  | 'match_already_decided'
  | 'missing_participants'
  | 'winner_not_in_match'

export const sideOf = (match: BracketMatch): BracketSide => match.side ?? 'winners'

export const isDecided = ({ status }: BracketMatch): boolean =>
  status === 'completed' || status === 'forfeit' || status === 'bye'

/** Whether a match has ended with a result or a forfeit. Byes do not count. */
export const isPlayed = ({ status }: BracketMatch): boolean => status === 'completed' || status === 'forfeit'

/** Adds a participant to a slot of the match. The match can be played once both slots are filled. */
export function withParticipant(match: BracketMatch, slot: Slot, participantId: string): BracketMatch {
  const filled = slot === 'A' ? { ...match, participantA: participantId } : { ...match, participantB: participantId }
  const isReady = filled.participantA !== undefined && filled.participantB !== undefined && !isDecided(filled)
  return isReady ? { ...filled, status: 'scheduled' } : filled
}
