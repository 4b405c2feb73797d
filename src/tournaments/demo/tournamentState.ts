import type { TournamentDefinition } from '../definitions/tournamentDefinitions'
import type { Bracket, BracketErrorCode, BracketParticipant, BracketSide } from './bracket'
import type { Placements } from './placements'
import type { BracketRound } from './rounds'

export type TournamentState = {
  readonly tournamentId: string
  readonly definitionId: string
  readonly status: 'registration' | 'in_progress' | 'completed' | 'cancelled'
  /** Participants in the order of registration; after the start in the order of their seeds. */
  readonly participants: readonly BracketParticipant[]
  readonly rounds: readonly BracketRound[]
  readonly placements: Placements
  readonly createdAtMs: number
  readonly bracket?: Bracket
  readonly closedAtMs?: number
}

export type TournamentAction =
  | { readonly type: 'REGISTER'; readonly participant: BracketParticipant }
  | {
      readonly type: 'CLOSE_REGISTRATION'
      /** Creates a bot for a free place in the tournament. `position` is the number of the place, starting at 1. */
      readonly botFiller?: (position: number) => BracketParticipant
      readonly nowMs: number
    }
  | {
      readonly type: 'START_ROUND'
      readonly roundIndex: number
      readonly side: BracketSide
      readonly nowMs: number
    }
  | {
      readonly type: 'RECORD_MATCH'
      readonly matchId: string
      readonly winnerId: string
      readonly scoreA: number
      readonly scoreB: number
      readonly nowMs: number
    }
  | { readonly type: 'FORFEIT_MATCH'; readonly matchId: string; readonly winnerId: string; readonly nowMs: number }
  | { readonly type: 'ADVANCE_BYES' }
  | { readonly type: 'CANCEL'; readonly reason: string; readonly nowMs: number }

export type TournamentResult =
  | { readonly ok: true; readonly state: TournamentState; readonly message?: string }
  | { readonly ok: false; readonly reason: BracketErrorCode }

export const createTournamentState = (
  tournamentId: string,
  definition: Pick<TournamentDefinition, 'id'>,
  createdAtMs: number,
): TournamentState => ({
  tournamentId,
  definitionId: definition.id,
  status: 'registration',
  participants: [],
  rounds: [],
  placements: {},
  createdAtMs,
})

export const makeBotParticipants = (definitionId: string, count: number, firstNumber: number): BracketParticipant[] =>
  Array.from({ length: count }, (_, index) => {
    const number = firstNumber + index
    return {
      id: `${definitionId}-bot-${number}`,
      displayName: `Bot ${number}`,
      seed: number,
      rating: 1000,
      isBot: true,
    }
  })
