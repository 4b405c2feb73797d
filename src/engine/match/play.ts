import type { Card } from '../rules/cards'
import {
  classifyPlay,
  hasLedSuit,
  isClosedTrumpCard,
  legalCardsForSeat,
  ownerPlaysLockedTrump,
} from '../rules/playLegality'
import { firstAskerAfter, nextSeat, type SeatId } from '../rules/seats'
import type { MatchRefusal, MatchState } from './matchState'
import { enterPhase, type MatchStep, momentIn, openWindow, schedule, setHand } from './matchStep'
import { beginTrickPause } from './trickPause'

const TRUMP_OPENING_NOTICE_MS = 5000

/** Starts the first trick. The seat after the dealer leads, whichever seat won the bidding. */
export function startPlay(step: MatchStep, mode: 'OPEN' | 'CLOSED'): void {
  const { match } = step
  if (match.trump) match.trump = { ...match.trump, mode, revealed: mode === 'OPEN' }
  if (mode === 'OPEN') step.effects.push({ kind: 'trumpRevealed' })
  beginTurn(step, firstAskerAfter(match.dealer))
}

export function beginTurn(step: MatchStep, seat: SeatId): void {
  step.match.activePlayer = seat
  enterPhase(step, 'PLAYING')
  openWindow(step, step.match.settings.turnSec)
}

export function legalCards(match: Readonly<MatchState>, seat: SeatId): Card[] {
  return legalCardsForSeat({
    player: seat,
    hand: match.hands[seat],
    trick: match.trick,
    trumpCard: match.trump?.card,
    trumpRevealed: match.trump?.revealed ?? false,
    trumpOwner: match.trump?.owner,
    tricksDone: match.completedTricks.length,
    dealer: match.dealer,
  })
}

function lockedTrumpCardOf(match: Readonly<MatchState>, seat: SeatId): Card | null {
  return match.trump && !match.trump.revealed && match.trump.owner === seat ? match.trump.card : null
}

/** Returns whether the rules require this card to be played face up or face down. */
function mannerOf(match: Readonly<MatchState>, seat: SeatId, card: Card) {
  const { trump, trick, hands } = match
  const ledSuit = trick[0]?.card.suit
  const locked = lockedTrumpCardOf(match, seat)
  const isOwner = trump?.owner === seat
  return classifyPlay({
    playerId: seat,
    cardId: card.id,
    cardSuit: card.suit,
    ledSuit,
    trumpRevealed: trump?.revealed ?? false,
    trumpSuit: trump?.card.suit,
    trumpOwnerId: trump?.owner,
    lockedTrumpCardId: isOwner ? trump?.card.id : null,
    playerHasLedSuit:
      ledSuit !== undefined &&
      hasLedSuit(
        hands[seat].filter((held) => held.id !== locked?.id),
        ledSuit,
      ),
    ownerHasNonTrumpCardAvailable: isOwner && hands[seat].some((held) => held.suit !== trump?.card.suit),
  }).kind
}

function whyNotPlayable(match: Readonly<MatchState>, seat: SeatId, card: Card): MatchRefusal {
  const leadsHiddenTrump = match.trick.length === 0 && card.suit === match.trump?.card.suit
  return leadsHiddenTrump || lockedTrumpCardOf(match, seat)?.id === card.id ? 'trumpLocked' : 'mustFollowSuit'
}

export function playCard(step: MatchStep, seat: SeatId, cardId: string): MatchRefusal | null {
  const { match } = step
  if (match.phase !== 'PLAYING') return 'movedOn'
  if (seat !== match.activePlayer) return 'notYourTurn'
  const card = match.hands[seat].find((held) => held.id === cardId)
  if (!card) return 'notYourCard'
  const manner = mannerOf(match, seat, card)
  if (manner === 'illegal' || !legalCards(match, seat).some((legal) => legal.id === cardId)) {
    return whyNotPlayable(match, seat, card)
  }
  const isLockedCard = lockedTrumpCardOf(match, seat)?.id === cardId
  layCard(step, seat, card, isLockedCard || manner !== 'open')
  return null
}

function layCard(step: MatchStep, seat: SeatId, card: Card, closed: boolean): void {
  const { match } = step
  const { trump } = match
  const isLockedCard = lockedTrumpCardOf(match, seat)?.id === card.id
  const handLeft = match.hands[seat].filter((held) => held.id !== card.id)
  setHand(match, seat, handLeft)
  match.trick = [...match.trick, { card, player: seat, closed }]
  step.effects.push({ kind: 'cardPlayed', seat })

  const isHidden = trump !== null && !trump.revealed
  const isThrownTrump =
    isHidden && closed && seat !== trump.owner && isClosedTrumpCard(card, { suit: trump.card.suit, mode: 'HIDDEN' })
  if (isLockedCard || isThrownTrump) match.openingCard = card
  if (ownerPlaysLockedTrump(seat, trump?.owner, isHidden, isLockedCard)) {
    match.trumpNotice = { owner: seat, untilMs: momentIn(step, TRUMP_OPENING_NOTICE_MS) }
    schedule(step, TRUMP_OPENING_NOTICE_MS, 'trumpNoticeEnd')
  }

  if (match.trick.length === 4) beginTrickPause(step)
  else beginTurn(step, nextSeat(seat))
}
