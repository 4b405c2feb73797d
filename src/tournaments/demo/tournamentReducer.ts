import type { TournamentDefinition, TournamentFormat } from '../definitions/tournamentDefinitions'
import { type Bracket, type BracketErrorCode, type BracketParticipant, isDecided } from './bracket'
import { buildDoubleElimBracket, buildRoundRobinBracket, buildSingleElimBracket } from './buildBracket'
import { advanceByes, recordMatchResult } from './matchResults'
import { computePlacements } from './placements'
import { buildRounds, completeRounds } from './rounds'
import { compareIds } from './seeding'
import type { TournamentAction, TournamentResult, TournamentState } from './tournamentState'

type ActionOf<Type extends TournamentAction['type']> = Extract<TournamentAction, { type: Type }>
type BuildBracket = (participants: readonly BracketParticipant[], bestOf: number) => Bracket

const SINGLE_ELIM = { build: buildSingleElimBracket, minParticipants: 2 }
const FORMATS: Readonly<Record<TournamentFormat, { build: BuildBracket; minParticipants: number }>> = {
  single_elim: SINGLE_ELIM,
  // The demo skips the Swiss stage, and plays only the elimination bracket.
  swiss_to_elim: SINGLE_ELIM,
  open_bracket: SINGLE_ELIM,
  swiss: SINGLE_ELIM,
  double_elim: { build: buildDoubleElimBracket, minParticipants: 4 },
  round_robin: { build: buildRoundRobinBracket, minParticipants: 2 },
}

const toBracketError = (reason: BracketErrorCode): TournamentResult => ({ ok: false, reason })

/** Returns the tournament after an action, or an error code if the action is not allowed. */
export function tournamentReducer(
  state: TournamentState,
  definition: TournamentDefinition,
  action: TournamentAction,
): TournamentResult {
  switch (action.type) {
    case 'REGISTER':
      return registerParticipant(state, definition, action.participant)
    case 'CLOSE_REGISTRATION':
      return closeRegistration(state, definition, action)
    case 'START_ROUND':
      return startRound(state, definition, action)
    case 'RECORD_MATCH':
    case 'FORFEIT_MATCH':
      return applyMatchResult(state, action)
    case 'ADVANCE_BYES':
      if (!state.bracket) return toBracketError('no_bracket')
      return { ok: true, state: { ...state, bracket: advanceByes(state.bracket) } }
    case 'CANCEL':
      return {
        ok: true,
        state: { ...state, status: 'cancelled', closedAtMs: action.nowMs },
        message: `Cancelled: ${action.reason}`,
      }
  }
}

function registerParticipant(
  state: TournamentState,
  definition: TournamentDefinition,
  participant: BracketParticipant,
): TournamentResult {
  if (state.status !== 'registration') return toBracketError('registration_closed')
  if (state.participants.length >= definition.capacity) return toBracketError('capacity_full')
  if (state.participants.some(({ id }) => id === participant.id)) return toBracketError('duplicate_participant')
  return { ok: true, state: { ...state, participants: [...state.participants, participant] } }
}

function closeRegistration(
  state: TournamentState,
  definition: TournamentDefinition,
  { botFiller, nowMs }: ActionOf<'CLOSE_REGISTRATION'>,
): TournamentResult {
  if (state.status !== 'registration') return toBracketError('registration_already_closed')
  const allParticipants = [...state.participants]
  while (botFiller && definition.registration.allowBotFill && allParticipants.length < definition.capacity) {
    const position = allParticipants.length + 1
    allParticipants.push({ ...botFiller(position), seed: position, isBot: true })
  }
  const { build, minParticipants } = FORMATS[definition.format]
  if (allParticipants.length < minParticipants) return toBracketError('not_enough_participants')
  const participants = allParticipants
    .sort((a, b) => (b.rating ?? 0) - (a.rating ?? 0) || compareIds(a.id, b.id))
    .map((participant, index) => ({ ...participant, seed: index + 1 }))
  const bracket = advanceByes(build(participants, definition.bestOf))
  return {
    ok: true,
    state: { ...state, status: 'in_progress', participants, bracket, rounds: buildRounds(bracket) },
    message: `Registration closed at ${nowMs}; tournament started.`,
  }
}

function startRound(
  state: TournamentState,
  definition: TournamentDefinition,
  { roundIndex, side, nowMs }: ActionOf<'START_ROUND'>,
): TournamentResult {
  if (state.status !== 'in_progress') return toBracketError('tournament_not_in_progress')
  const activeTimes = { status: 'active', startedAtMs: nowMs, deadlineMs: nowMs + definition.roundTimeoutMs } as const
  const rounds = state.rounds.map((round) =>
    round.index === roundIndex && round.side === side ? { ...round, ...activeTimes } : round,
  )
  return { ok: true, state: { ...state, rounds } }
}

function applyMatchResult(
  state: TournamentState,
  action: ActionOf<'RECORD_MATCH' | 'FORFEIT_MATCH'>,
): TournamentResult {
  if (state.status !== 'in_progress' || !state.bracket) return toBracketError('tournament_not_in_progress')
  const { matchId, winnerId, nowMs } = action
  const result =
    action.type === 'FORFEIT_MATCH'
      ? recordMatchResult(state.bracket, matchId, winnerId, undefined, undefined, true)
      : recordMatchResult(state.bracket, matchId, winnerId, action.scoreA, action.scoreB)
  if (!result.ok) return result
  const { bracket, champion } = result
  const isOver = bracket.format === 'round_robin' ? bracket.matches.every(isDecided) : champion !== undefined
  return {
    ok: true,
    state: {
      ...state,
      bracket,
      placements: computePlacements(bracket),
      rounds: completeRounds(state.rounds, bracket),
      ...(isOver && { status: 'completed', closedAtMs: nowMs }),
    },
  }
}
