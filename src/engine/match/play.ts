import type { Card } from '../rules/cards'
import {
  classifyPlay,
  hasLedSuit,
  isClosedTrumpCard,
  legalCardsForSeat,
  ownerPlaysLockedTrump,
} from '../rules/playLegality'
import { firstAskerAfter, nextSeat, type SeatId } from '../rules/seats'
import { enterPhase, type MatchDraft, schedule, setHand, startActionWindow, timeAfter } from './matchDraft'
import type { MatchState, MoveError } from './matchState'
import { beginTrickPause } from './trickPause'

const TRUMP_OPENING_NOTICE_MS = 5000

/** Starts the first trick. The seat after the dealer leads, whichever seat won the bidding. */
export function startPlay(step: MatchDraft, mode: 'OPEN' | 'CLOSED'): void {
  const { match } = step
  if (match.trump) match.trump = { ...match.trump, mode, revealed: mode === 'OPEN' }
  if (mode === 'OPEN') step.effects.push({ kind: 'trumpRevealed' })
  beginTurn(step, firstAskerAfter(match.dealer))
}

export function beginTurn(step: MatchDraft, seat: SeatId): void {
  step.match.activePlayer = seat
  enterPhase(step, 'PLAYING')
  startActionWindow(step, step.match.settings.turnSeconds)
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
function playKindOf(match: Readonly<MatchState>, seat: SeatId, card: Card) {
  const { trump, trick, hands } = match
  const ledSuit = trick[0]?.card.suit
  const lockedCard = lockedTrumpCardOf(match, seat)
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
        hands[seat].filter((held) => held.id !== lockedCard?.id),
        ledSuit,
      ),
    ownerHasNonTrumpCardAvailable: isOwner && hands[seat].some((held) => held.suit !== trump?.card.suit),
  }).kind
}

function playErrorOf(match: Readonly<MatchState>, seat: SeatId, card: Card): MoveError {
  const leadsHiddenTrump = match.trick.length === 0 && card.suit === match.trump?.card.suit
  return leadsHiddenTrump || lockedTrumpCardOf(match, seat)?.id === card.id ? 'trumpLocked' : 'mustFollowSuit'
}

export function playCard(step: MatchDraft, seat: SeatId, cardId: string): MoveError | null {
  const { match } = step
  if (match.phase !== 'PLAYING') return 'movedOn'
  if (seat !== match.activePlayer) return 'notYourTurn'
  const card = match.hands[seat].find((held) => held.id === cardId)
  if (!card) return 'notYourCard'
  const playKind = playKindOf(match, seat, card)
  if (playKind === 'illegal' || !legalCards(match, seat).some((legal) => legal.id === cardId)) {
    return playErrorOf(match, seat, card)
  }
  const isLockedCard = lockedTrumpCardOf(match, seat)?.id === cardId
  putCardOnTable(step, seat, card, isLockedCard || playKind !== 'open')
  return null
}

function putCardOnTable(step: MatchDraft, seat: SeatId, card: Card, closed: boolean): void {
  const { match } = step
  const { trump } = match
  const isLockedCard = lockedTrumpCardOf(match, seat)?.id === card.id
  const remainingHand = match.hands[seat].filter((held) => held.id !== card.id)
  setHand(match, seat, remainingHand)
  match.trick = [...match.trick, { card, player: seat, closed }]
  step.effects.push({ kind: 'cardPlayed', seat })

  const isHidden = trump !== null && !trump.revealed
  const isTrumpOfOtherPlayer =
    isHidden && closed && seat !== trump.owner && isClosedTrumpCard(card, { suit: trump.card.suit, mode: 'HIDDEN' })
  if (isLockedCard || isTrumpOfOtherPlayer) match.openingCard = card
  if (ownerPlaysLockedTrump(seat, trump?.owner, isHidden, isLockedCard)) {
    match.trumpNotice = { owner: seat, untilMs: timeAfter(step, TRUMP_OPENING_NOTICE_MS) }
    schedule(step, TRUMP_OPENING_NOTICE_MS, 'trumpNoticeEnd')
  }

  if (match.trick.length === 4) beginTrickPause(step)
  else beginTurn(step, nextSeat(seat))
}
