import type { PlayedCard } from '../../engine/rules/trick'
import { handAt, type KestaniMatchState } from '../match/matchState'
import type { Card } from '../rules/cards'
import type { SeatId } from '../rules/seats'

/** What a bot knows: as much as any player on its seat, and the suit of the hidden trump. */
export interface KestaniBotView extends Pick<KestaniMatchState, 'trump' | 'currentTrick' | 'completedTricks'> {
  readonly seat: SeatId
  readonly hand: readonly Card[]
  /** The ids of the cards in the bot's hand and of all played cards that it has seen. */
  readonly seenIds: ReadonlySet<string>
}

/** True for a card that was played face down and is no trump. Only the player who has played it has seen it. */
export const isFaceDown = ({ visibility }: PlayedCard) => visibility === 'CLOSED_UNREVEALED'

export function kestaniBotView(state: KestaniMatchState, seat: SeatId): KestaniBotView {
  const { trump, currentTrick, completedTricks } = state
  const hand = handAt(state, seat)
  const seenIds = new Set(hand.map(({ id }) => id))
  for (const { playedCards } of currentTrick ? [...completedTricks, currentTrick] : completedTricks) {
    for (const play of playedCards) if (play.playerId === seat || !isFaceDown(play)) seenIds.add(play.card.id)
  }
  return { seat, hand, trump, currentTrick, completedTricks, seenIds }
}
