import type { FeltWord } from '../../cardart/felt/feltWords'
import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from '../../engine/rules/bids'
import { bidderTarget, defenderThreshold } from '../../engine/rules/handOutcome'
import { INVALID_HAND_TEXTS, type InvalidHandPhase, type InvalidHandText } from '../../engine/rules/invalidHands'
import { bidderLifelineLoss, defenderLifelineLoss } from '../../engine/rules/lifelines'
import type { ProductId } from '../../shell/product/product'

/** The open or closed decision when only a closed trump is allowed. */
export interface ClosedOnlyTexts {
  readonly title: string
  /** The bid may be high enough and its bidder still not be the one who may open the trump. */
  readonly line: (seconds: number, isBidHighEnough: boolean) => string
  readonly othersLine: (bidder: string) => string
}

/** Everything in which the tables of two games differ. Frozen: the table may keep what it read. */
export interface TableRuleProfile {
  /** Whose career records the table writes. */
  readonly gameId: ProductId
  /** Ascending. */
  readonly firstPhaseBids: readonly number[]
  /** Ascending. */
  readonly secondPhaseBids: readonly number[]
  /** A bid is confirmed together with a trump card. */
  readonly trumpPickedWithBid: boolean
  /** The owner of a hidden trump opens it with the trump card alone; other cards of that suit stay closed. */
  readonly ownerOpensWithTrumpCardOnly: boolean
  /** The active local bidder sees the bid panel even when no value is legal. */
  readonly bidPanelWithoutValues: boolean
  /** Lowest bid that may open the trump; `null`: every bid may. */
  readonly openTrumpMinBid: number | null
  /** `null` where every bid may open the trump. */
  readonly closedOnlyTexts: ClosedOnlyTexts | null
  readonly bidderTargetOf: (bid: number) => number
  readonly opponentThresholdOf: (bid: number) => number
  /** What the bidders lose when their bid is defeated. */
  readonly bidderLifeLossOf: (bid: number) => number
  /** What the opponents lose when the bid is made. */
  readonly opponentLifeLossOf: (bid: number) => number
  readonly invalidHandTexts: Readonly<Record<InvalidHandPhase, InvalidHandText>>
  /** "pt-", or the prefix that the table's elements carry beside it; see `useCx`. */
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
