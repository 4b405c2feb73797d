/*
 * Moves a match through its phases, with each step returning a new state and leaving the one it
 * was given unchanged. A match starts with a deal and waits for the hakem to declare the trump
 * suit; then cards are played one by one until a team has seven tricks. Resolving that dast adds
 * its points and either ends the match or deals the next one, which waits for a declaration again.
 * Each step throws if the phase is wrong, so callers must follow this order.
 */
import type { ZozeCard, ZozeSuit } from './zozeCards'
import { dealZozeHands } from './zozeDeal'
import { nextHakemSeat, scoreZozeDast, zozeMatchWinner } from './zozeScoring'
import { nextZozeSeat, type ZozeSeat, zozeTeamOfSeat } from './zozeSeats'
import type { ZozeDastResult, ZozeMatchState, ZozeSeatedPlayer } from './zozeState'
import { checkDastEnd, closeZozeTrick, legalZozePlays, newZozeTrick, tallyZozeTricks } from './zozeTrick'

export interface ZozeMatchOptions {
  /** One player for each seat. */
  readonly players: readonly ZozeSeatedPlayer[]
  /** The seed that determines every deal: an integer, 0 or higher. The default is random. */
  readonly matchSeed?: number
  /**
   * The hakem of the first dast, who also leads its first trick. The default is S1.
   */
  readonly hakemSeat?: ZozeSeat
  /**
   * Copied into the state without any effect on deals or turns. The default is S1.
   */
  readonly humanSeat?: ZozeSeat
}

/**
 * States share this one object, so scores must be replaced by new objects and not changed in
 * place.
 */
const ZERO_SCORES = { A: 0, B: 0 }

export function createZozeMatch(options: ZozeMatchOptions): ZozeMatchState {
  // These defaults apply only to undefined, so a seed of 0 is kept. A random seed lies between 0
  // and 999,999,999.
  const { players, matchSeed = Math.floor(Math.random() * 1e9), hakemSeat = 'S1', humanSeat = 'S1' } = options
  return {
    phase: 'AWAITING_ZOZE_DECLARATION',
    matchSeed,
    dastIndex: 0,
    hakemSeat,
    zozeSuit: null,
    players: dealZozeHands(players, matchSeed, 0),
    currentLeaderSeat: hakemSeat,
    currentTrick: null,
    completedTricks: [],
    tricksWonInDast: ZERO_SCORES,
    dastsWonInMatch: ZERO_SCORES,
    completedDasts: [],
    matchWinnerTeamId: null,
    humanSeat,
  }
}

/**
 * Works out the turn instead of storing it. With S1 as leader, an empty trick gives S1, and after
 * S1 has played it gives S4. Once the dast is over, the result is the winner of its last trick.
 */
export function activeZozeSeat({ phase, hakemSeat, currentLeaderSeat, currentTrick }: ZozeMatchState): ZozeSeat {
  if (phase === 'AWAITING_ZOZE_DECLARATION') return hakemSeat
  const lastPlay = phase === 'PLAYING' ? currentTrick?.playedCards.at(-1) : undefined
  return lastPlay ? nextZozeSeat(lastPlay.seat) : currentLeaderSeat
}

/**
 * Searches by seat, so the order of the players does not matter. The result is undefined if nobody
 * has the seat.
 */
const playerAt = ({ players }: ZozeMatchState, seat: ZozeSeat) => players.find((player) => player.seat === seat)

/**
 * Does not check the phase. While there is no current trick, as before the declaration, it returns
 * the whole hand of the active seat.
 */
export const legalPlaysForActiveSeat = (state: ZozeMatchState): readonly ZozeCard[] =>
  legalZozePlays(playerAt(state, activeZozeSeat(state))?.hand ?? [], state.currentTrick)

export function declareZoze(state: ZozeMatchState, suit: ZozeSuit): ZozeMatchState {
  if (state.phase !== 'AWAITING_ZOZE_DECLARATION') throw new Error(`declareZoze: wrong phase (${state.phase})`)
  return { ...state, phase: 'PLAYING', zozeSuit: suit, currentTrick: newZozeTrick(state.hakemSeat) }
}

export function playCard(state: ZozeMatchState, seat: ZozeSeat, { id }: ZozeCard): ZozeMatchState {
  const { phase, zozeSuit, completedTricks } = state
  if (phase !== 'PLAYING') throw new Error(`playCard: wrong phase (${phase})`)
  if (!zozeSuit) throw new Error('playCard: zoze not declared')
  const activeSeat = activeZozeSeat(state)
  if (seat !== activeSeat) throw new Error(`playCard: not ${seat}'s turn (active=${activeSeat})`)
  const player = playerAt(state, seat)
  if (!player) throw new Error(`playCard: seat ${seat} not found`)
  // Only the id of the given card counts. The card that goes into the trick is the object from the
  // player's own hand, so a card that is not held is refused like one that breaks the suit rule.
  const card = legalZozePlays(player.hand, state.currentTrick).find((held) => held.id === id)
  if (!card) throw new Error(`playCard: ${id} not legal for ${seat}`)

  const hand = player.hand.filter((held) => held.id !== id)
  const players = state.players.map((other) => (other === player ? { ...player, hand } : other))
  const trick = state.currentTrick ?? newZozeTrick(seat)
  // The first card sets the led suit and replaces the placeholder from newZozeTrick; later cards
  // leave it as it is.
  const newTrick = {
    ...trick,
    ledSuit: trick.playedCards.length === 0 ? card.suit : trick.ledSuit,
    playedCards: [...trick.playedCards, { seat, teamId: zozeTeamOfSeat(seat), card }],
  }
  if (newTrick.playedCards.length < 4) return { ...state, players, currentTrick: newTrick }

  // The number of tricks completed so far is the index of this one, so the first trick gets 0.
  const closedTrick = closeZozeTrick(newTrick, zozeSuit, completedTricks.length)
  const tricks = [...completedTricks, closedTrick]
  // The dast stops at the seventh trick, even with cards left: after 7 to 0, each player still
  // holds six.
  const isOver = checkDastEnd(tricks) !== null
  return {
    ...state,
    players,
    phase: isOver ? 'DAST_RESOLUTION' : 'PLAYING',
    currentLeaderSeat: closedTrick.winnerSeat,
    currentTrick: isOver ? null : newZozeTrick(closedTrick.winnerSeat),
    completedTricks: tricks,
    tricksWonInDast: tallyZozeTricks(tricks),
  }
}

export function resolveDastAndStartNext(state: ZozeMatchState): { dastResult: ZozeDastResult; state: ZozeMatchState } {
  const { phase, zozeSuit, dastIndex, hakemSeat, matchSeed } = state
  if (phase !== 'DAST_RESOLUTION') throw new Error(`resolveDastAndStartNext: wrong phase (${phase})`)
  if (!zozeSuit) throw new Error('resolveDastAndStartNext: zoze null')

  const dastResult = scoreZozeDast(dastIndex, hakemSeat, zozeSuit, state.completedTricks)
  const { winningTeamId, dastValue } = dastResult
  // The value is added without a limit, so six points and a double dast make eight.
  const dastsWonInMatch = {
    ...state.dastsWonInMatch,
    [winningTeamId]: state.dastsWonInMatch[winningTeamId] + dastValue,
  }
  // If the match ends here, the tricks and the tally of the last dast stay in the state. They are
  // cleared only when another dast is dealt.
  const nextState = { ...state, dastsWonInMatch, completedDasts: [...state.completedDasts, dastResult] }
  const matchWinnerTeamId = zozeMatchWinner(dastsWonInMatch)
  if (matchWinnerTeamId) return { dastResult, state: { ...nextState, phase: 'MATCH_OVER', matchWinnerTeamId } }

  // The new hakem also leads. The new index goes to the deal as well as into the state, so that
  // each dast of a match gets its own cards from the same seed.
  const nextHakem = nextHakemSeat(hakemSeat, dastResult)
  return {
    dastResult,
    state: {
      ...nextState,
      phase: 'AWAITING_ZOZE_DECLARATION',
      dastIndex: dastIndex + 1,
      hakemSeat: nextHakem,
      zozeSuit: null,
      players: dealZozeHands(state.players, matchSeed, dastIndex + 1),
      currentLeaderSeat: nextHakem,
      currentTrick: null,
      completedTricks: [],
      tricksWonInDast: ZERO_SCORES,
    },
  }
}
