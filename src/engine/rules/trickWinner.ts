import { type Card, compareRanks, RANK_STRENGTH } from './cards'
import type { SeatId } from './seats'
import type { CertifiedTrick, PlayedCard, TrickPlay } from './trick'

/** Returns the winner of a trick. A face-down card wins only if it is known to be a trump. */
export function determineTrickWinner(trick: CertifiedTrick): SeatId {
  const { trump, ledSuit, playedCards } = trick
  const isTrump = (playedCard: PlayedCard) =>
    playedCard.visibility === 'CLOSED_REVEALED' ||
    (trump.revealed && playedCard.visibility === 'VISIBLE' && playedCard.card.suit === trump.suit)
  const trumps = playedCards.filter(isTrump)
  const contenders =
    trumps.length > 0
      ? trumps
      : playedCards.filter((playedCard) => playedCard.visibility === 'VISIBLE' && playedCard.card.suit === ledSuit)
  if (contenders.length === 0) throw new Error('No visible contenders for trick winner')
  return contenders.reduce((best, next) => (compareRanks(next.card.rank, best.card.rank) > 0 ? next : best)).playerId
}

export interface LocalTrickInput {
  /** The four cards in play order. */
  readonly trick: readonly TrickPlay[]
  /** True if the trump suit is revealed, or will be when this trick ends. */
  readonly trumpKnown: boolean
  readonly trumpCard?: Card | null
  readonly trumpOwner?: SeatId | null
  readonly tricksDone: number
}

export function determineTrickWinnerCertified(input: LocalTrickInput): SeatId {
  const { trick, trumpKnown, trumpCard, trumpOwner, tricksDone } = input
  if (trick.length === 0) throw new Error('determineTrickWinnerCertified: empty trick')
  const firstCard = trick[0]
  const knownTrumpSuit = trumpKnown ? trumpCard?.suit : undefined
  const visibilityOf = (play: TrickPlay): PlayedCard['visibility'] => {
    if (!play.closed) return 'VISIBLE'
    return play.card.suit === knownTrumpSuit ? 'CLOSED_REVEALED' : 'CLOSED_UNREVEALED'
  }
  try {
    return determineTrickWinner({
      trickNumber: tricksDone + 1,
      leader: firstCard.player,
      ledSuit: firstCard.card.suit,
      trump: {
        owner: trumpOwner ?? firstCard.player,
        suit: trumpCard?.suit ?? firstCard.card.suit,
        mode: 'OPEN',
        revealed: trumpKnown,
      },
      playedCards: trick.map((play) => ({
        playerId: play.player,
        card: play.card,
        visibility: visibilityOf(play),
      })),
    })
  } catch {
    return determineTrickWinnerFallback(trick, trumpKnown, trumpCard)
  }
}

/**
 * Returns the winner of a trick that the normal rules cannot decide, for example because all four cards are face down.
 */
function determineTrickWinnerFallback(
  trick: readonly TrickPlay[],
  trumpKnown: boolean,
  trumpCard?: Card | null,
): SeatId {
  const ledSuit = trick[0].card.suit
  const trumpSuit = trumpKnown ? trumpCard?.suit : undefined
  const ranked = trick.map(({ card, player, closed }) => {
    const trump = card.suit === trumpSuit
    const followsSuit = !closed && card.suit === ledSuit
    return { player, tier: trump ? 2 : followsSuit ? 1 : 0, value: RANK_STRENGTH[card.rank] }
  })
  return ranked.reduce((best, next) => {
    const isBetter = next.tier > best.tier || (next.tier === best.tier && next.tier > 0 && next.value > best.value)
    return isBetter ? next : best
  }).player
}
