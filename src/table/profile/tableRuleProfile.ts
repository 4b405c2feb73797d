import type { FeltWord } from '../../cardart/felt/feltLettering'
import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from '../../engine/rules/bids'
import { bidderTarget, defenderThreshold } from '../../engine/rules/handOutcome'
import { INVALID_HAND_TEXTS, type InvalidHandPhase, type InvalidHandText } from '../../engine/rules/invalidHands'
import { bidderLifelineLoss, defenderLifelineLoss } from '../../engine/rules/lifelines'
import type { ProductId } from '../../shell/product/product'

/** The texts of the dialog that appears if the winner of the bidding must keep the trump suit closed. */
export interface ClosedOnlyTexts {
  readonly title: string
  /**
   * Returns the explanation for the bidder. `isBidHighEnough` is true if the bid is high enough for an open trump
   * suit, but another rule forbids it.
   */
  readonly bidderText: (seconds: number, isBidHighEnough: boolean) => string
  readonly otherPlayersText: (bidder: string) => string
}

/**
 * The settings of a table that depend on the game. The objects are frozen, because components may store their values.
 */
export interface TableRuleProfile {
  /** The game whose career records the table updates. */
  readonly gameId: ProductId
  /** The values that can be bid while players hold four cards, in ascending order. */
  readonly firstPhaseBids: readonly number[]
  /** The values that can be bid while players hold eight cards, in ascending order. */
  readonly secondPhaseBids: readonly number[]
  /** True if players select the trump card together with their bid; false if they select it after the bidding. */
  readonly trumpPickedWithBid: boolean
  /**
   * True if the owner of the hidden trump card can reveal the trump suit only by playing this card. Any other card
   * that does not follow suit is played face down.
   */
  readonly ownerOpensWithTrumpCardOnly: boolean
  /** True if the bid panel is also shown to a player who can only pass, because no legal value is left. */
  readonly bidPanelWithoutValues: boolean
  /** The lowest bid that allows an open trump suit; `null` if every bid does. */
  readonly openTrumpMinBid: number | null
  /** The texts for a bid that does not allow an open trump suit; `null` if every bid does. */
  readonly closedOnlyTexts: ClosedOnlyTexts | null
  readonly bidderTargetOf: (bid: number) => number
  readonly opponentThresholdOf: (bid: number) => number
  /** Returns how many lifelines the bidding team loses if it does not reach its bid. */
  readonly bidderLifeLossOf: (bid: number) => number
  /** Returns how many lifelines the opponents lose if the bidding team reaches its bid. */
  readonly opponentLifeLossOf: (bid: number) => number
  readonly invalidHandTexts: Readonly<Record<InvalidHandPhase, InvalidHandText>>
  /** The prefix of the game's own class names, "pt-" for 304. See `useCx`. */
  readonly classPrefix: string
  readonly feltLetter: FeltWord
  readonly feltNumeral: FeltWord
}

export const VELMORA304_TABLE_PROFILE: TableRuleProfile = Object.freeze({
  gameId: 'velmora304',
  firstPhaseBids: FIRST_PHASE_BIDS,
  secondPhaseBids: SECOND_PHASE_BIDS,
  trumpPickedWithBid: true,
  ownerOpensWithTrumpCardOnly: true,
  bidPanelWithoutValues: false,
  openTrumpMinBid: null,
  closedOnlyTexts: null,
  bidderTargetOf: bidderTarget,
  opponentThresholdOf: defenderThreshold,
  bidderLifeLossOf: bidderLifelineLoss,
  opponentLifeLossOf: defenderLifelineLoss,
  invalidHandTexts: INVALID_HAND_TEXTS,
  classPrefix: 'pt-',
  feltLetter: 'V',
  feltNumeral: '304',
})
