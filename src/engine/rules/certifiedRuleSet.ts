import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from './bids'

/** The version of the rules and their fixed values, such as the valid bids. Online rooms store the version. */
export const CertifiedRuleSet = Object.freeze({
  version: 'VELMORA_304_STANDARD_V1',
  displayName: 'Velmora 304 Standard Certified Rules V1',
  playerCount: 4,
  totalCards: 32,
  totalPoints: 304,
  firstPhaseBids: FIRST_PHASE_BIDS,
  secondPhaseBids: SECOND_PHASE_BIDS,
  invalidBidValues: Object.freeze([110]),
  hiddenTrumpSupported: true,
  openTrumpSupported: true,
  firstTrickHiddenTrumpLeadRestriction: true,
  requiresServerAuthority: true,
})
