import { KESTANI_FIRST_PHASE_BIDS, KESTANI_SECOND_PHASE_BIDS } from './bids'

/** The version of the rules and their fixed values, such as the valid bids. */
export const KestaniRuleSet = Object.freeze({
  version: 'KESTANI_29_STANDARD_V1',
  displayName: 'Kestani 29 Standard Rules V1',
  playerCount: 4,
  totalCards: 32,
  totalPoints: 29,
  cardPointsTotal: 28,
  lastTrickBonus: 1,
  firstPhaseBids: KESTANI_FIRST_PHASE_BIDS,
  secondPhaseBids: KESTANI_SECOND_PHASE_BIDS,
  invalidBidValues: Object.freeze([20]),
  hiddenTrumpSupported: true,
  openTrumpSupported: true,
  firstTrickHiddenTrumpLeadRestriction: true,
})
