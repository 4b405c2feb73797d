import type { FeltWord } from '../../cardart/felt/feltWords'
import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from '../../engine/rules/bids'
import { bidderTarget, defenderThreshold } from '../../engine/rules/handOutcome'
import { INVALID_HAND_TEXTS, type InvalidHandPhase, type InvalidHandText } from '../../engine/rules/invalidHands'
import { bidderLifelineLoss, defenderLifelineLoss } from '../../engine/rules/lifelines'
import type { ProductId } from '../../shell/product/product'

/** The texts of the dialog for an open or closed trump when only a closed one is allowed. */
export interface ClosedOnlyTexts {
  readonly title: string
  /** A bid can be high enough for an open trump and still not allow it, because of who made it. */
  readonly line: (seconds: number, isBidHighEnough: boolean) => string
  readonly othersLine: (bidder: string) => string
}

/** The differences between the tables of the games. Frozen, because components may keep values from it. */
export interface TableRuleProfile {
  /** The game whose career records the table updates. */
  readonly gameId: ProductId
  /** In ascending order. */
  readonly firstPhaseBids: readonly number[]
  /** In ascending order. */
  readonly secondPhaseBids: readonly number[]
  /** True if a bid is confirmed together with a trump card. */
  readonly trumpPickedWithBid: boolean
  /**
   * True if the owner of a hidden trump can only reveal it with the trump card itself. Other cards of the suit stay
   * closed.
   */
  readonly ownerOpensWithTrumpCardOnly: boolean
  /** True if the bid panel is also shown to a bidder who has no legal value left. */
  readonly bidPanelWithoutValues: boolean
  /** The lowest bid that allows an open trump; `null` if every bid does. */
  readonly openTrumpMinBid: number | null
  /** `null` if every bid allows an open trump. */
  readonly closedOnlyTexts: ClosedOnlyTexts | null
  readonly bidderTargetOf: (bid: number) => number
  readonly opponentThresholdOf: (bid: number) => number
  /** The lifelines that the bidding team loses if it misses its bid. */
  readonly bidderLifeLossOf: (bid: number) => number
  /** The lifelines that the opponents lose if the bid is made. */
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
