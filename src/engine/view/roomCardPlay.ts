import type { Card, Suit } from '../rules/cards'
import { hasLedSuit, validateCardPlay } from '../rules/playLegality'
import type { SeatId } from '../rules/seats'
import type { TrumpState } from '../rules/trick'

export interface RoomPlayContext {
  readonly mySeat: SeatId
  readonly hand: readonly Card[]
  readonly isMyTurn: boolean
  readonly trick: { readonly ledSuit: Suit | null; readonly trickNumber: number } | null
  readonly dealer: SeatId
  readonly trump: TrumpState | null
  readonly lockedTrumpCardId: string | null
}

/** True if the player may play this card now. The server decides whether it is played face up or face down. */
export function isCardPlayableForSeat(card: Card, context: RoomPlayContext): boolean {
  const { mySeat, isMyTurn, trick, dealer, trump, lockedTrumpCardId } = context
  if (!isMyTurn) return false
  const candidates = context.hand.filter((held) => held.id !== lockedTrumpCardId)
  const ledSuit = trick?.ledSuit ?? null
  if (card.id === lockedTrumpCardId && trump && !trump.revealed) {
    const isLastCard = candidates.length === 0
    return isLastCard || (ledSuit !== null && ledSuit !== trump.suit && !hasLedSuit(candidates, ledSuit))
  }
  const play = {
    playerId: mySeat,
    hand: candidates,
    card,
    ledSuit,
    trump: trump ?? { owner: mySeat, suit: card.suit, mode: 'OPEN' as const, revealed: true },
    isLeading: ledSuit === null,
    trickNumber: trick?.trickNumber ?? 1,
    dealer,
  }
  return [false, true].some((playClosed) => validateCardPlay({ ...play, playClosed }).legal)
}
