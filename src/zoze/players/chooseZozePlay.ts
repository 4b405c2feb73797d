/*
 * Chooses a bot's card from the match state without changing it. Forced plays return early, an
 * empty trick is handed to the leading rules, and otherwise the bot tries to win the trick as
 * cheaply as possible unless its partner already holds it.
 */
import type { ZozeCard } from '../rules/zozeCards'
import { type ZozeSeat, zozePartnerOfSeat } from '../rules/zozeSeats'
import type { ZozeMatchState } from '../rules/zozeState'
import { legalZozePlays, zozeTrickWinner } from '../rules/zozeTrick'
import { chooseZozeLead } from './chooseZozeLead'
import { beatsZozeCard, lowestZozeCard } from './zozeCardPower'

/** Returns the card that a bot plays. All levels play the same. */
export function chooseZozePlay(state: ZozeMatchState, seat: ZozeSeat, tier = 'Pro'): ZozeCard {
  const { zozeSuit, currentTrick } = state
  const player = state.players.find((candidate) => candidate.seat === seat)
  if (!player) throw new Error(`chooseZozePlay: seat ${seat} not in match`)
  const playableCards = legalZozePlays(player.hand, currentTrick)
  if (playableCards.length === 0) throw new Error(`chooseZozePlay: no legal plays for ${seat}`)
  if (playableCards.length === 1) return playableCards[0]
  if (!zozeSuit) return lowestZozeCard(playableCards)
  if (!currentTrick || currentTrick.playedCards.length === 0) return chooseZozeLead(player.hand, zozeSuit, state, tier)

  const { ledSuit } = currentTrick
  const winning = zozeTrickWinner(currentTrick, zozeSuit)
  const isPartnerWinning = winning.seat === zozePartnerOfSeat(seat)
  // An empty list here also covers a winning partner, so both cases continue with the discard
  // below.
  const winners = isPartnerWinning
    ? []
    : playableCards.filter((card) => beatsZozeCard(card, winning.card, ledSuit, zozeSuit))
  if (winners.length > 0) return lowestZozeCard(winners)
  // Saves trumps when discarding: from s5 s3 c4 with clubs as trump, the three of spades goes.
  const nonTrumps = playableCards.filter(({ suit }) => suit !== zozeSuit)
  return lowestZozeCard(nonTrumps.length > 0 ? nonTrumps : playableCards)
}
