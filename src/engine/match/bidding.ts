import { autoSelectTrumpCard } from '../rules/autoSelectTrumpCard'
import type { SeatId } from '../rules/seats'
import { biddingFacts, biddingTurnError, bidError, passError, seatsYetToBid } from './biddingRights'
import { closeFirstPhase, placeFirstPhaseBid, recordAsk } from './firstPhase'
import { closeHighAsk, keepFirstPhaseBid, placeHighBid } from './highAsk'
import type { MatchDraft } from './matchDraft'
import type { MoveError } from './matchState'

/**
 * Places a bid in any bidding window. Without `cardId`, the seat keeps the trump card of its last bid. For its first
 * bid, the weakest card of its longest suit becomes the trump card.
 */
export function bid(step: MatchDraft, seat: SeatId, value: number, cardId?: string): MoveError | null {
  const { match } = step
  const error = bidError(match, seat, value)
  if (error) return error
  const hand = match.hands[seat]
  const namedCard = hand.find((card) => card.id === cardId)
  if (cardId !== undefined && !namedCard) return 'notYourCard'
  const trumpCard = namedCard ?? match.offeredTrumpCards[seat] ?? autoSelectTrumpCard(hand)
  const placeBid = value > 100 ? placeHighBid : placeFirstPhaseBid
  placeBid(step, { value, player: seat, trumpCard })
  return null
}

export function pass(step: MatchDraft, seat: SeatId): MoveError | null {
  const { match } = step
  const error = passError(match, seat)
  if (error) return error
  recordAsk(step, seat, 'PASS_ASK')
  if (match.pick?.seat === seat) match.pick = null
  const closesWindow = match.settings.passClosesWindow && !match.bots[seat] && match.phase !== 'HIGH_ASK_INITIAL'
  if (closesWindow || seatsYetToBid(match).length === 0) closeBiddingWindow(step)
  return null
}

/** Closes the current bidding window, because all seats have acted or the time is up. */
export function closeBiddingWindow(step: MatchDraft): void {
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
export function pickBid(step: MatchDraft, seat: SeatId, value: number): MoveError | null {
  const { match } = step
  const error = biddingTurnError(biddingFacts(match), seat)
  if (error) return error
  match.pick = { seat, value, isHighAsk: value > 100, trumpCard: match.pick?.trumpCard ?? null }
  return null
}

export function pickTrumpCard(step: MatchDraft, seat: SeatId, cardId: string): MoveError | null {
  const { match } = step
  const card = match.hands[seat].find((held) => held.id === cardId)
  if (match.pick?.seat !== seat) return 'movedOn'
  if (!card) return 'notYourCard'
  match.pick = { ...match.pick, trumpCard: card }
  return null
}

export function confirmPick(step: MatchDraft, seat: SeatId): MoveError | null {
  const { pick } = step.match
  return pick?.seat === seat && pick.trumpCard ? placeSelectedBid(step) : 'movedOn'
}

/** Places the selected bid. If no trump card is selected when the time is up, one is chosen automatically. */
export function placeSelectedBid(step: MatchDraft): MoveError | null {
  const { pick } = step.match
  if (!pick) return 'movedOn'
  const trumpCard = pick.trumpCard ?? autoSelectTrumpCard(step.match.hands[pick.seat])
  step.match.pick = null
  return bid(step, pick.seat, pick.value, trumpCard.id)
}
