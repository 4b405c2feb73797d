import type { Card, Suit } from './cards'
import { firstAskerAfter, type SeatId } from './seats'
import type { TrickPlay, TrumpState } from './trick'

export interface PlayValidation {
  readonly legal: boolean
  readonly reason: string
}

export type PlayKind =
  | { readonly kind: 'open' }
  | { readonly kind: 'closed' }
  | { readonly kind: 'revealLockedTrump' }
  | { readonly kind: 'illegal'; readonly reason: string }

export function hasLedSuit(hand: readonly Card[], ledSuit: Suit): boolean {
  return hand.some((card) => card.suit === ledSuit)
}

/** True if the trump suit is hidden and this face-down card belongs to it. */
export function isClosedTrumpCard(
  closedCard: { readonly suit: Suit },
  trump: Pick<TrumpState, 'suit' | 'mode'>,
): boolean {
  return trump.mode === 'HIDDEN' && closedCard.suit === trump.suit
}

export function ownerPlaysLockedTrump(
  player: SeatId,
  trumpOwner: SeatId | null | undefined,
  trumpHidden: boolean,
  isExactLockedCard: boolean,
): boolean {
  return Boolean(trumpOwner) && player === trumpOwner && trumpHidden && isExactLockedCard
}

export interface CardPlayInput {
  readonly playerId: SeatId
  readonly hand: readonly Card[]
  readonly card: Card
  /** The led suit. Not set for the first card of a trick. */
  readonly ledSuit?: Suit | null
  readonly trump: TrumpState
  readonly isLeading: boolean
  readonly trickNumber: number
  readonly dealer: SeatId
  readonly playClosed: boolean
}

const illegalBecause = (reason: string): PlayValidation => ({ legal: false, reason })
const accept = (reason: string): PlayValidation => ({ legal: true, reason })

export function validateCardPlay(input: CardPlayInput): PlayValidation {
  const { playerId, hand, card, ledSuit, trump, isLeading, trickNumber, dealer, playClosed } = input
  if (!hand.some((held) => held.id === card.id)) return illegalBecause('Card is not owned by player')
  if (isLeading) {
    const firstLeaderHidTrump =
      trickNumber === 1 &&
      playerId === firstAskerAfter(dealer) &&
      playerId === trump.owner &&
      trump.mode === 'HIDDEN' &&
      card.suit === trump.suit
    if (firstLeaderHidTrump) return illegalBecause('First leader who selected hidden trump cannot lead trump suit')
    return playClosed ? illegalBecause('Leader cannot close a card') : accept('Legal lead')
  }
  if (!ledSuit) return illegalBecause('ledSuit required for non-leader play')
  const canFollowSuit = hasLedSuit(hand, ledSuit)
  if (canFollowSuit && card.suit !== ledSuit) return illegalBecause('Player must follow led suit')
  if (!canFollowSuit && !trump.revealed && !playClosed) {
    return illegalBecause('Player without led suit must close card while trump is hidden')
  }
  if (canFollowSuit && playClosed) return illegalBecause('Player with led suit cannot close card')
  return accept('Legal play')
}

export interface PlayKindInput {
  readonly playerId: SeatId
  readonly cardId: string
  readonly cardSuit: Suit
  /** The led suit. Not set for the first card of a trick. */
  readonly ledSuit?: Suit | null
  readonly trumpRevealed: boolean
  readonly trumpSuit?: Suit | null
  readonly trumpOwnerId?: SeatId | null
  /** The id of the locked trump card. Set only if the player owns it. */
  readonly lockedTrumpCardId?: string | null
  /** Whether the player can follow suit. The locked trump card does not count. */
  readonly playerHasLedSuit: boolean
  /** Whether the player owns the trump card and also has a card of another suit. */
  readonly ownerHasNonTrumpCardAvailable: boolean
}

export function classifyPlay(input: PlayKindInput): PlayKind {
  const { playerId, cardId, cardSuit, ledSuit, trumpSuit, trumpOwnerId, lockedTrumpCardId } = input
  if (!ledSuit || input.trumpRevealed) return { kind: 'open' }
  const isLockedCard =
    Boolean(trumpOwnerId) && trumpOwnerId === playerId && Boolean(lockedTrumpCardId) && cardId === lockedTrumpCardId
  if (input.playerHasLedSuit) {
    if (cardSuit === ledSuit) return { kind: 'open' }
    const reason = isLockedCard
      ? 'Trump owner with led suit must follow suit; locked card cannot be force-revealed'
      : 'Must follow led suit'
    return { kind: 'illegal', reason }
  }
  if (!isLockedCard) return { kind: 'closed' }
  if (trumpSuit && ledSuit === trumpSuit && input.ownerHasNonTrumpCardAvailable) {
    const reason = 'Locked card cannot be force-revealed when trump suit is led and a non-trump card is available'
    return { kind: 'illegal', reason }
  }
  return { kind: 'revealLockedTrump' }
}

export interface LegalCardsInput {
  readonly player: SeatId
  readonly hand: readonly Card[]
  readonly trick: readonly TrickPlay[]
  readonly trumpCard?: Card | null
  readonly trumpRevealed: boolean
  readonly trumpOwner?: SeatId | null
  /** Number of finished tricks, 0 to 7. */
  readonly tricksDone: number
  readonly dealer: SeatId
}

/**
 * Returns the player's cards, without the hidden trump card if it may not be played. The owner may play it only as the
 * last card, or when another suit was led and the owner has no card of that suit.
 */
function playableCandidates(input: LegalCardsInput, ledSuit: Suit | undefined): readonly Card[] {
  const { player, hand, trumpCard, trumpRevealed, trumpOwner } = input
  if (!trumpCard || trumpRevealed || player !== trumpOwner) return hand
  if (ledSuit && ledSuit !== trumpCard.suit && !hasLedSuit(hand, ledSuit)) return hand
  const otherCards = hand.filter((card) => card.id !== trumpCard.id)
  return otherCards.length > 0 ? otherCards : hand
}

export function legalCardsForSeat(input: LegalCardsInput): Card[] {
  const { player, trick, trumpCard, trumpRevealed, trumpOwner, tricksDone, dealer } = input
  const ledSuit = trick[0]?.card.suit
  const candidates = playableCandidates(input, ledSuit)
  const mayNotLeadTrump =
    tricksDone === 0 && !trumpRevealed && player === trumpOwner && player === firstAskerAfter(dealer)
  const playableCards = candidates.filter(({ suit }) =>
    ledSuit ? suit === ledSuit : !mayNotLeadTrump || suit !== trumpCard?.suit,
  )
  // If no candidate follows suit, or the player has only trumps and may not lead them, any candidate may be played.
  return playableCards.length > 0 ? playableCards : [...candidates]
}
