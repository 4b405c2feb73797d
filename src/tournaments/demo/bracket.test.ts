/*
 * Exercises the demo tournament from registration to final ranks. The tests send actions to
 * `tournamentReducer`, mostly through `play`, and pass each returned state to the next action; an
 * earlier state stays usable, so several outcomes can be tried from it. `startTournament` creates
 * a running tournament, and `win` decides a match in it. One test plays random tournaments of many
 * sizes and checks rules that hold for all of them, while the others pin down exact pairings,
 * ranks and error codes.
 */
import { setFlagsFromString } from 'node:v8'
import { expect, test } from 'vitest'
import { findTournamentTemplate, type TournamentFormat } from '../definitions/tournamentDefinitions'
import type { BracketParticipant } from './bracket'
import { bracketExponent, standardSeedOrder } from './seeding'
import { tournamentReducer } from './tournamentReducer'
import {
  createTournamentState,
  makeBotParticipants,
  type TournamentAction,
  type TournamentState,
} from './tournamentState'

// The configuration of the tests switches off V8's optimising compilers, but thousands of matches take much longer without
// them.
setFlagsFromString('--opt')

const dailyCup = findTournamentTemplate('daily_cup_v1')!
const tournamentWithFormat = (format: TournamentFormat, allowBotFill = false) => ({
  ...dailyCup,
  format,
  capacity: 64,
  registration: { ...dailyCup.registration, allowBotFill },
})

/** Returns players a, b, c … with decreasing ratings, so that they are seeded in this order. */
const players = (count: number): BracketParticipant[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `p${String(index + 1).padStart(2, '0')}`,
    displayName: `Player ${index + 1}`,
    seed: index + 1,
    rating: 2000 - index,
  }))

/**
 * Throws when the reducer refuses the action, so a mistake in a test's setup shows up where it
 * happens and not in a later assertion.
 */
function play(
  state: TournamentState,
  action: TournamentAction,
  definition = tournamentWithFormat('single_elim'),
): TournamentState {
  const result = tournamentReducer(state, definition, action)
  if (!result.ok) throw new Error(result.reason)
  return result.state
}

function startTournament(format: TournamentFormat, count: number): TournamentState {
  const definition = tournamentWithFormat(format)
  const fullTournament = players(count).reduce(
    (state, participant) => play(state, { type: 'REGISTER', participant }, definition),
    createTournamentState('t', definition, 0),
  )
  return play(fullTournament, { type: 'CLOSE_REGISTRATION', nowMs: 1 }, definition)
}

const findMatch = (state: TournamentState, id: string) => state.bracket?.matches.find((match) => match.id === id)
/**
 * The default definition is single elimination, but the double elimination test uses this too,
 * because the next matches and the ranks follow the bracket in the state. The score is 1:0 whoever
 * wins, since `winnerId` alone decides.
 */
const win = (state: TournamentState, matchId: string, winnerId: string) =>
  play(state, { type: 'RECORD_MATCH', matchId, winnerId, scoreA: 1, scoreB: 0, nowMs: 9 })
const errorCodeOf = (
  state: TournamentState,
  action: TournamentAction,
  definition = tournamentWithFormat('single_elim'),
) => {
  const result = tournamentReducer(state, definition, action)
  return result.ok ? 'ok' : result.reason
}

/** Returns a random generator with a fixed seed, so that a failed test can be repeated. */
function seededRandom(seed: number): () => number {
  let state = seed
  return () => {
    // The product stays below 2^47 and is therefore exact. The modulus is prime and the seeds used
    // are smaller positive numbers, so the state never becomes 0 and the result lies strictly
    // between 0 and 1, which keeps the random indexes in range.
    state = (state * 48_271) % 2_147_483_647
    return state / 2_147_483_647
  }
}

/** Returns the ids of a match's known participants. */
const participantIdsOf = ({ participantA, participantB }: { participantA?: string; participantB?: string }) =>
  [participantA, participantB].filter((id) => id !== undefined)

/** Plays a random match that is ready. A participant who has withdrawn loses by forfeit, unless both have withdrawn. */
function playRandomMatch(state: TournamentState, random: () => number, withdrawn: Set<string>) {
  // Includes matches with one known participant, because some matches of the losers' bracket never
  // get a second one and would otherwise block the tournament.
  const undecided = (state.bracket?.matches ?? []).filter(
    (match) => !match.winnerId && participantIdsOf(match).length > 0,
  )
  const start = Math.floor(random() * undecided.length)
  // Tries the undecided matches once each from a random position: with four matches and start 2,
  // the order is 2, 3, 0, 1.
  for (const match of [...undecided.slice(start), ...undecided.slice(0, start)]) {
    const remainingIds = participantIdsOf(match).filter((id) => !withdrawn.has(id))
    const candidates = remainingIds.length > 0 ? remainingIds : participantIdsOf(match)
    const winnerId = candidates[Math.floor(random() * candidates.length)]!
    const result = { matchId: match.id, winnerId, nowMs: 9 }
    // Also true when both have withdrawn: 0 remaining of 2 is a forfeit with a random winner.
    const isForfeit = remainingIds.length < participantIdsOf(match).length
    const next = tournamentReducer(
      state,
      tournamentWithFormat('single_elim'),
      isForfeit ? { type: 'FORFEIT_MATCH', ...result } : { type: 'RECORD_MATCH', ...result, scoreA: 1, scoreB: 0 },
    )
    // A refused match, for instance one whose opponent is still being decided, is skipped in
    // favour of the next. The loser is undefined if the match had one participant.
    if (next.ok) return [next.state, participantIdsOf(match).find((id) => id !== winnerId)] as const
  }
  throw new Error(`Nothing left to play: ${JSON.stringify(undecided)}`)
}

const participantCountsUpTo64 = (minParticipants: number) =>
  Array.from({ length: 65 - minParticipants }, (_, index) => minParticipants + index)

test.each([
  ['single_elim', participantCountsUpTo64(2)],
  ['double_elim', participantCountsUpTo64(4)],
  // Tests only some sizes, because a round robin with 64 players has about 2000 matches.
  ['round_robin', [2, 3, 4, 5, 6, 7, 8, 9, 16, 33, 64]],
  ['swiss_to_elim', [2, 13]],
  ['open_bracket', [3, 32]],
  ['swiss', [5, 64]],
] as const)(
  '%s: random brackets of every size end with one winner and complete ranks, even after withdrawals',
  (format, counts) => {
    for (const count of counts) {
      const testLabel = `${format} with ${count}`
      const random = seededRandom(count * 7919)
      const withdrawn = new Set<string>()
      const loserIds: string[] = []
      let state = startTournament(format, count)
      while (state.status === 'in_progress') {
        if (random() < 0.05) withdrawn.add(players(count)[Math.floor(random() * count)]!.id)
        const [next, loserId] = playRandomMatch(state, random, withdrawn)
        if (loserId) loserIds.push(loserId)
        state = next
      }

      const places = Object.values(state.placements).sort((a, b) => a - b)
      // After sorting, 0 as the last index of rank 1 means that exactly one player has it. The
      // length shows that nobody lacks a rank.
      expect([places.length, places.lastIndexOf(1)], testLabel).toEqual([count, 0])
      // Players can share a rank, and the ranks after a shared one are skipped: 1, 2, 3, 3, 5.
      expect(places, testLabel).toEqual(places.map((place) => places.indexOf(place) + 1))
      expect(new Set(state.rounds.map((round) => round.status)), testLabel).toEqual(new Set(['completed']))
      if (format === 'round_robin') continue
      for (const [id, place] of Object.entries(state.placements)) {
        const times = loserIds.filter((loser) => loser === id).length
        // Rank 2 is left out, because the loser of the grand final has one defeat when coming from
        // the winners' bracket and two when coming from the losers' bracket.
        if (place > 2) expect([id, times], testLabel).toEqual([id, format === 'double_elim' ? 2 : 1])
      }
    }
  },
)

test('the top seeds get byes and wait for their opponents', () => {
  const state = startTournament('single_elim', 5)
  // Five players fill a bracket of eight with the seed order 1, 8, 4, 5, 2, 7, 3, 6. Seeds 6 to 8
  // do not exist, so seeds 1, 2 and 3 advance, and only 4 and 5 play in the first round.
  expect(findMatch(state, 'm-w-1-1')).toMatchObject({ participantA: 'p02', participantB: 'p03', status: 'scheduled' })
  expect(findMatch(state, 'm-w-1-0')).toMatchObject({ participantA: 'p01', status: 'pending' })
  // The win of seed 1 cannot be recorded yet, because the opponent is still being decided in another match.
  const claim = { type: 'RECORD_MATCH', matchId: 'm-w-1-0', winnerId: 'p01', scoreA: 1, scoreB: 0, nowMs: 2 } as const
  expect(errorCodeOf(state, claim)).toBe('missing_participants')
  expect(errorCodeOf(win(state, 'm-w-0-1', 'p05'), claim)).toBe('ok')
  // Neighbours add up to 17, so the strongest meets the weakest, and seeds 1 and 2 are in
  // different halves.
  expect(standardSeedOrder(4)).toEqual([1, 16, 8, 9, 4, 13, 5, 12, 2, 15, 7, 10, 3, 14, 6, 11])
  expect([1, 2, 3, 5, 9, 256].map(bracketExponent)).toEqual([0, 1, 2, 3, 4, 8])
})

test('double elimination with four players: the winner of the losers’ bracket can win, and ranks follow the last defeat', () => {
  let state = startTournament('double_elim', 4)
  for (const [match, winner] of [
    ['m-w-0-0', 'p01'],
    ['m-w-0-1', 'p02'],
    ['m-l-0-0', 'p03'],
    ['m-w-1-0', 'p01'],
    ['m-l-1-0', 'p02'],
  ] as const)
    state = win(state, match, winner)
  // No loser of the winners' bracket joins the last losers' round, so p02 stands there alone. The
  // status stays `pending`, yet the next step can record the win, because no opponent can follow.
  expect(findMatch(state, 'm-l-2-0')).toMatchObject({ participantA: 'p02', status: 'pending' })
  expect(state.placements).toEqual({ p04: 4, p03: 3 })
  state = win(win(state, 'm-l-2-0', 'p02'), 'm-gf-0-0', 'p02')
  // A single grand final decides: p01 loses for the first time there and still ends second.
  expect(state).toMatchObject({ status: 'completed', closedAtMs: 9, placements: { p02: 1, p01: 2, p03: 3, p04: 4 } })
})

test('a round robin pairs all players once and ranks them by wins, then by id', () => {
  const state = startTournament('round_robin', 4)
  expect(state.bracket?.matches.map((match) => participantIdsOf(match).join(' '))).toEqual([
    'p01 p04',
    'p02 p03',
    'p01 p03',
    'p04 p02',
    'p01 p02',
    'p03 p04',
  ])
  // One win puts p04 first; the other three have none and are ordered by id.
  expect(win(state, 'm-rr-2-1', 'p04').placements).toEqual({ p04: 1, p01: 2, p02: 3, p03: 4 })
})

test('a recorded result cannot be changed', () => {
  const state = win(startTournament('single_elim', 4), 'm-w-0-0', 'p01')
  const secondForfeit = { type: 'FORFEIT_MATCH', matchId: 'm-w-0-0', winnerId: 'p04', nowMs: 3 } as const
  expect(errorCodeOf(state, secondForfeit)).toBe('match_already_decided')
  expect(errorCodeOf(state, { ...secondForfeit, matchId: 'm-w-0-1' })).toBe('winner_not_in_match')
  expect(errorCodeOf(state, { ...secondForfeit, matchId: 'm-w-9-9' })).toBe('match_not_found')
  // p01 has already advanced to this match, but the opponent is open. That is reported before the
  // check whether p04 takes part in it.
  expect(errorCodeOf(state, { ...secondForfeit, matchId: 'm-w-1-0' })).toBe('missing_participants')
})

test('one player and fifteen bots: the player is first seed, the bots follow by name', () => {
  const [self] = players(1)
  const stateWithEntry = play(
    createTournamentState('t', dailyCup, 0),
    { type: 'REGISTER', participant: self! },
    dailyCup,
  )
  const botFiller = (position: number) => makeBotParticipants(dailyCup.id, 1, position)[0]!
  const state = play(stateWithEntry, { type: 'CLOSE_REGISTRATION', botFiller, nowMs: 5 }, dailyCup)
  const ids = state.participants.map(({ id }) => id.replace('daily_cup_v1-', ''))
  // The ids are ordered as text, so `bot-10` comes before `bot-9`, which gets the last seed, 16,
  // and therefore meets seed 1.
  expect(ids.slice(0, 3).concat(ids.slice(-1))).toEqual(['p01', 'bot-10', 'bot-11', 'bot-9'])
  expect(findMatch(state, 'm-w-0-0')).toMatchObject({ participantA: 'p01', participantB: 'daily_cup_v1-bot-9' })
})

test('actions that the tournament’s status does not allow return an error', () => {
  const definition = { ...tournamentWithFormat('double_elim'), capacity: 3 }
  const [a, b, c] = players(3)
  let state = createTournamentState('t', definition, 0)
  expect(errorCodeOf(state, { type: 'ADVANCE_BYES' }, definition)).toBe('no_bracket')
  state = play(state, { type: 'REGISTER', participant: a! }, definition)
  expect(errorCodeOf(state, { type: 'REGISTER', participant: a! }, definition)).toBe('duplicate_participant')
  state = play(
    play(state, { type: 'REGISTER', participant: b! }, definition),
    { type: 'REGISTER', participant: c! },
    definition,
  )
  // The player is already registered and the tournament is full; the full capacity is reported
  // first.
  expect(errorCodeOf(state, { type: 'REGISTER', participant: a! }, definition)).toBe('capacity_full')
  const close = { type: 'CLOSE_REGISTRATION', nowMs: 1 } as const
  expect(errorCodeOf(state, close, definition)).toBe('not_enough_participants')
  expect(errorCodeOf(state, { type: 'START_ROUND', roundIndex: 0, side: 'winners', nowMs: 1 })).toBe(
    'tournament_not_in_progress',
  )
  // Uses the default single elimination definition, for which three players are enough, although
  // they were too few for double elimination.
  const runningState = play(state, close)
  expect(errorCodeOf(runningState, close)).toBe('registration_already_closed')
  expect(errorCodeOf(runningState, { type: 'REGISTER', participant: a! })).toBe('registration_closed')
  // The deadline is the start at 7 ms plus 300,000 ms for the round.
  expect(play(runningState, { type: 'START_ROUND', roundIndex: 0, side: 'winners', nowMs: 7 }).rounds[0]).toMatchObject(
    {
      status: 'active',
      startedAtMs: 7,
      deadlineMs: 300_007,
    },
  )
  expect(play(runningState, { type: 'CANCEL', reason: 'rain', nowMs: 8 })).toMatchObject({
    status: 'cancelled',
    closedAtMs: 8,
  })
})
