import { autoSelectTrumpCard } from '../rules/autoSelectTrumpCard'
import type { SeatId } from '../rules/seats'
import { askFacts, bidRefusal, passRefusal, seatsToHear, speakRefusal } from './askRights'
import { closeFirstPhase, placeFirstPhaseBid, recordAsk } from './firstPhase'
import { closeHighAsk, keepFirstPhaseBid, placeHighBid } from './highAsk'
import type { MatchRefusal } from './matchState'
import type { MatchStep } from './matchStep'

/**
 * Places a bid, call or counter. Without `cardId`, the seat keeps the trump card of its last bid; on its first bid, the
 * cheapest card of its longest suit is taken.
 */
export function bid(step: MatchStep, seat: SeatId, value: number, cardId?: string): MatchRefusal | null {
  const { match } = step
  const refusal = bidRefusal(match, seat, value)
  if (refusal) return refusal
  const hand = match.hands[seat]
  const named = hand.find((card) => card.id === cardId)
  if (cardId !== undefined && !named) return 'notYourCard'
  const trumpCard = named ?? match.offers[seat] ?? autoSelectTrumpCard(hand)
  const place = value > 100 ? placeHighBid : placeFirstPhaseBid
  place(step, { value, player: seat, trumpCard })
  return null
}

export function pass(step: MatchStep, seat: SeatId): MatchRefusal | null {
  const { match } = step
  const refusal = passRefusal(match, seat)
  if (refusal) return refusal
  recordAsk(step, seat, 'PASS_ASK')
  if (match.pick?.seat === seat) match.pick = null
  const closesWindow = match.settings.passClosesWindow && !match.computers[seat] && match.phase !== 'HIGH_ASK_INITIAL'
  if (closesWindow || seatsToHear(match).length === 0) closeAsking(step)
  return null
}

/** Closes the current bidding window, because all seats have acted or the time is up. */
export function closeAsking(step: MatchStep): void {
  const { match } = step
  if (match.biddingClosed) return
  if (match.phase === 'FIRST_ASK_OPEN') bid(step, match.activePlayer, 60)
  else if (match.phase === 'FIRST_OUTBID') closeFirstPhase(step)
  else if (match.phase === 'HIGH_ASK_INITIAL') keepFirstPhaseBid(step)
  else if (match.phase === 'HIGH_ASK_COUNTER') closeHighAsk(step)
}

/**
 * Selects a bid value for the human player. The bid is placed only when the player has also selected a trump card and
 * confirms both.
 */
export function pickBid(step: MatchStep, seat: SeatId, value: number): MatchRefusal | null {
  const { match } = step
  const refusal = speakRefusal(askFacts(match), seat)
  if (refusal) return refusal
  match.pick = { seat, value, isHighAsk: value > 100, trumpCard: match.pick?.trumpCard ?? null }
  return null
}

export function pickTrumpCard(step: MatchStep, seat: SeatId, cardId: string): MatchRefusal | null {
  const { match } = step
  const card = match.hands[seat].find((held) => held.id === cardId)
  if (match.pick?.seat !== seat) return 'movedOn'
  if (!card) return 'notYourCard'
  match.pick = { ...match.pick, trumpCard: card }
  return null
}

export function confirmPick(step: MatchStep, seat: SeatId): MatchRefusal | null {
  const { pick } = step.match
  return pick?.seat === seat && pick.trumpCard ? commitPick(step) : 'movedOn'
}

/** Places the selected bid. If no trump card is selected when the time is up, one is chosen automatically. */
export function commitPick(step: MatchStep): MatchRefusal | null {
  const { pick } = step.match
  if (!pick) return 'movedOn'
  const trumpCard = pick.trumpCard ?? autoSelectTrumpCard(step.match.hands[pick.seat])
  step.match.pick = null
  return bid(step, pick.seat, pick.value, trumpCard.id)
}
