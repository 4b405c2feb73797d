import { type Card, deckCardId, pointsOf, type Rank, type Suit } from '../rules/cards'
import { defenderThreshold } from '../rules/handOutcome'
import { partnerOf, type SeatId, type TEAM_ID, teamIdOfSeat } from '../rules/seats'
import { botCardBeats } from './botCardBeats'
import type { BotTrick, BotView } from './botView'
import { isUnbeatable } from './unbeatableCards'

/** Facts about the current trick that bots use to rate their cards. */
export interface TrickContext {
  readonly isLeading: boolean
  /** Position in the trick's play order, 1 to 4. */
  readonly myPosition: number
  readonly playersAfter: number
  readonly ledSuit?: Suit
  readonly trumpSuit?: Suit
  /** Like `trumpSuit`, but also set for the owner of the hidden trump card. */
  readonly knownTrumpSuit?: Suit
  readonly trumpRevealed: boolean
  readonly currentWinnerCard?: Card
  readonly currentWinnerPlayerId?: SeatId
  readonly trickPointsSoFar: number
  readonly myTeam: TEAM_ID
  readonly partnerId: SeatId
  readonly partnerHasPlayed: boolean
  readonly partnerWinning: boolean
  readonly bidderTeam?: TEAM_ID
  readonly amBidder: boolean
  readonly amNonBidder: boolean
  /** Points that the non-bidding team has won in finished tricks. */
  readonly nonBidderTeamPointsResolved: number
  /** Points that the non-bidding team needs to defeat the bid; 0 if there is no final bid. */
  readonly nonBidderTeamRequirement: number
  readonly publicSeenIds: ReadonlySet<string>
  readonly cardsPlayedBySuit: Readonly<Record<Suit, ReadonlySet<Rank>>>
  /** Suits that each seat is known not to hold. */
  readonly knownVoids: Readonly<Record<SeatId, ReadonlySet<Suit>>>
  /** Number of trump cards not played yet, including the bot's own; 0 while the trump suit is hidden. */
  readonly trumpsRemaining: number
  /** Ids of the bot's cards that are the highest remaining ones of their suit. */
  readonly ownMasterIds: ReadonlySet<string>
  /** Number of finished tricks, 0 to 7. */
  readonly trickIndex: number
}

interface SeenPlay {
  readonly playerId: SeatId
  readonly card: Card
}

/** Returns the play that wins the trick so far. Face-down cards do not count, because they may turn out to be anything. */
function winningPlay({ playedCards }: BotTrick, view: BotView): SeenPlay | undefined {
  const ledSuit = playedCards[0]?.card?.suit
  return playedCards.reduce<SeenPlay | undefined>((best, { playerId, card, closed }) => {
    if (!card || closed) return best
    return !best || botCardBeats(card, best.card, ledSuit, view.trumpSuit, view.trumpRevealed)
      ? { playerId, card }
      : best
  }, undefined)
}

/** Returns the points in a trick that the bot has seen. */
const pointsIn = (trick: BotTrick) => pointsOf(trick.playedCards.flatMap(({ card }) => card ?? []))

function pointsOfNonBidders(view: BotView, bidderTeam: TEAM_ID | undefined): number {
  if (!bidderTeam) return 0
  return view.completedTricks.reduce((sum, trick) => {
    const winner = winningPlay(trick, view)
    return winner && teamIdOfSeat(winner.playerId) !== bidderTeam ? sum + pointsIn(trick) : sum
  }, 0)
}

function countPlayedCards(tricks: readonly BotTrick[]) {
  const publicSeenIds = new Set<string>()
  const cardsPlayedBySuit: Record<Suit, Set<Rank>> = {
    spades: new Set(),
    hearts: new Set(),
    diamonds: new Set(),
    clubs: new Set(),
  }
  const knownVoids: Record<SeatId, Set<Suit>> = { P1: new Set(), P2: new Set(), P3: new Set(), P4: new Set() }
  for (const { playedCards } of tricks) {
    const ledSuit = playedCards[0]?.card?.suit
    for (const { playerId, card } of playedCards) {
      if (ledSuit && card?.suit !== ledSuit) knownVoids[playerId].add(ledSuit)
      if (!card) continue
      publicSeenIds.add(deckCardId(card))
      cardsPlayedBySuit[card.suit].add(card.rank)
    }
  }
  return { publicSeenIds, cardsPlayedBySuit, knownVoids }
}

export function analyzeTrickContext(view: BotView): TrickContext {
  const plays = view.currentTrick.playedCards
  const trumpSuit = view.trumpRevealed ? view.trumpSuit : undefined
  const winner = winningPlay(view.currentTrick, view)
  const partnerId = partnerOf(view.selfPlayerId)
  const bidderTeam = view.finalBidTeam ?? view.currentBid?.teamId
  const { publicSeenIds, cardsPlayedBySuit, knownVoids } = countPlayedCards([
    ...view.completedTricks,
    view.currentTrick,
  ])
  return {
    // This object must not begin with a spread: with this many fields, V8 would create it a hundred times more slowly.
    publicSeenIds,
    cardsPlayedBySuit,
    knownVoids,
    isLeading: plays.length === 0,
    myPosition: plays.length + 1,
    playersAfter: 3 - plays.length,
    ledSuit: plays[0]?.card?.suit,
    trumpSuit,
    knownTrumpSuit: trumpSuit ?? view.closedTrumpCard?.suit,
    trumpRevealed: view.trumpRevealed,
    currentWinnerCard: winner?.card,
    currentWinnerPlayerId: winner?.playerId,
    trickPointsSoFar: pointsIn(view.currentTrick),
    myTeam: view.selfTeam,
    partnerId,
    partnerHasPlayed: plays.some((play) => play.playerId === partnerId),
    partnerWinning: winner?.playerId === partnerId,
    bidderTeam,
    amBidder: bidderTeam === view.selfTeam,
    amNonBidder: bidderTeam !== undefined && bidderTeam !== view.selfTeam,
    nonBidderTeamPointsResolved: pointsOfNonBidders(view, bidderTeam),
    nonBidderTeamRequirement: view.finalBidValue ? defenderThreshold(view.finalBidValue) : 0,
    trumpsRemaining: trumpSuit ? 8 - cardsPlayedBySuit[trumpSuit].size : 0,
    ownMasterIds: new Set(
      view.hand.filter((card) => isUnbeatable(card, view.hand, cardsPlayedBySuit)).map((card) => card.id),
    ),
    trickIndex: view.completedTrickCount,
  }
}

/** True if the card would beat the best card of the trick so far; false for the first card. */
export function beatsCurrentWinner(card: Card, context: TrickContext): boolean {
  const { currentWinnerCard, ledSuit, trumpSuit, trumpRevealed } = context
  return currentWinnerCard !== undefined && botCardBeats(card, currentWinnerCard, ledSuit, trumpSuit, trumpRevealed)
}

/** True if the player is known to lack the suit and may still hold a trump. */
export function mayTrump(seat: SeatId, suit: Suit, hand: readonly Card[], context: TrickContext): boolean {
  const { trumpSuit, trumpsRemaining, knownVoids } = context
  if (suit === trumpSuit || !knownVoids[seat].has(suit)) return false
  if (!trumpSuit) return true
  return !knownVoids[seat].has(trumpSuit) && trumpsRemaining > hand.filter((held) => held.suit === trumpSuit).length
}

/** Returns the points that the non-bidding team still needs to defeat the bid. */
export function pointsNeededToDefeatBid(context: TrickContext): number {
  return context.nonBidderTeamRequirement - context.nonBidderTeamPointsResolved
}
