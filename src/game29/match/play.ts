import type { Card } from '../rules/cards'
import { noOpponentHoldsTrump } from '../rules/deals'
import { firstBidderAfter, type SeatId } from '../rules/seats'
import {
  type CARD_VISIBILITY,
  type CertifiedTrick,
  determineTrickWinner,
  isClosedTrumpCard,
  TRICKS_IN_HAND,
  type TrumpState,
  validateCardPlay,
} from '../rules/tricks'
import { dealHandAgain } from './deal'
import { handAt, type KestaniMatchState } from './matchState'
import { scoreHand } from './scoring'
import { activeKestaniSeat } from './turns'

const emptyTrick = (trickNumber: number, leader: SeatId, trump: TrumpState): CertifiedTrick => ({
  trickNumber,
  leader,
  trump,
  playedCards: [],
})

export function startFirstTrick(state: KestaniMatchState): KestaniMatchState {
  const { trump, currentBid, players, dealer } = state
  if (!trump || !currentBid) throw new Error('startFirstTrick: missing trump/bid')
  const opponentTeamHands = players.filter(({ teamId }) => teamId !== currentBid.teamId).map(({ hand }) => hand)
  if (currentBid.value >= 21 && noOpponentHoldsTrump({ trumpSuit: trump.suit, opponentTeamHands }))
    return dealHandAgain(state)
  const leader = firstBidderAfter(dealer)
  return { ...state, phase: 'PLAYING', currentLeaderSeat: leader, currentTrick: emptyTrick(1, leader, trump) }
}

export function playKestaniCard(
  state: KestaniMatchState,
  seat: SeatId,
  card: Card,
  playClosed: boolean,
): KestaniMatchState {
  const { phase, currentTrick: trick, trump, dealer } = state
  if (phase !== 'PLAYING') throw new Error(`PLAY_CARD in wrong phase: ${phase}`)
  if (!trick) throw new Error('PLAY_CARD: no current trick')
  if (!trump) throw new Error('PLAY_CARD: no trump')
  const activeSeat = activeKestaniSeat(state)
  if (seat !== activeSeat) throw new Error(`PLAY_CARD: not ${seat}'s turn (active=${activeSeat})`)

  const hand = handAt(state, seat)
  const isLeading = trick.playedCards.length === 0
  const { ledSuit, trickNumber } = trick
  const heldCard = hand.find(({ id }) => id === card.id) ?? card
  const play = { playerId: seat, hand, card: heldCard, ledSuit, trump, isLeading, trickNumber, dealer, playClosed }
  const { legal, reason } = validateCardPlay(play)
  if (!legal) throw new Error(`PLAY_CARD illegal: ${reason}`)

  const revealsTrump = playClosed && isClosedTrumpCard(heldCard, trump)
  const trumpAfterPlay = revealsTrump ? { ...trump, revealed: true } : trump
  const visibility: CARD_VISIBILITY = !playClosed ? 'VISIBLE' : revealsTrump ? 'CLOSED_REVEALED' : 'CLOSED_UNREVEALED'
  const players = state.players.map((player) =>
    player.seat === seat ? { ...player, hand: hand.filter(({ id }) => id !== card.id) } : player,
  )
  const playedCards = [...trick.playedCards, { playerId: seat, card: heldCard, visibility }]
  const currentTrick = { ...trick, ledSuit: ledSuit ?? heldCard.suit, trump: trumpAfterPlay, playedCards }
  const next = { ...state, players, trump: trumpAfterPlay, currentTrick }
  return playedCards.length < 4 ? next : resolveTrick(next, currentTrick, trumpAfterPlay)
}

function resolveTrick(state: KestaniMatchState, trick: CertifiedTrick, trump: TrumpState): KestaniMatchState {
  const winner = determineTrickWinner(trick)
  const isLast = trick.trickNumber === TRICKS_IN_HAND
  const resolved: KestaniMatchState = {
    ...state,
    completedTricks: [...state.completedTricks, trick],
    trickWinners: [...state.trickWinners, winner],
    currentLeaderSeat: winner,
    currentTrick: isLast ? null : emptyTrick(trick.trickNumber + 1, winner, trump),
  }
  return isLast ? scoreHand(resolved) : resolved
}

/** Reveals the trump suit to all players. Any player may request this. */
export function requestTrumpReveal(state: KestaniMatchState): KestaniMatchState {
  const { phase, trump, currentTrick } = state
  if (phase !== 'PLAYING') throw new Error(`REQUEST_REVEAL in wrong phase: ${phase}`)
  if (!trump || trump.revealed) return state
  const revealedTrump = { ...trump, revealed: true }
  return { ...state, trump: revealedTrump, currentTrick: currentTrick && { ...currentTrick, trump: revealedTrump } }
}
