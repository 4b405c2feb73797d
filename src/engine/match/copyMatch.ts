import type { MatchState } from './matchState'

/**
 * Returns a copy of the match for the next update. The fields are listed one by one, because this runs on every update
 * and Node 20 is ten times slower at spreading an object that was itself created by a spread. The first state of a
 * match is created here as well, because V8 runs faster if all states have the same hidden class.
 */
export function copyMatch(match: Readonly<MatchState>): MatchState {
  return {
    redealt: match.redealt,
    deck: match.deck,
    hands: match.hands,
    bidHistory: match.bidHistory,
    firstBid: match.firstBid,
    highBid: match.highBid,
    offeredTrumpCards: match.offeredTrumpCards,
    biddingClosed: match.biddingClosed,
    pick: match.pick,
    trump: match.trump,
    trick: match.trick,
    completedTricks: match.completedTricks,
    collecting: match.collecting,
    openingCard: match.openingCard,
    ceremonyEndsAtMs: match.ceremonyEndsAtMs,
    trickClearsAtMs: match.trickClearsAtMs,
    clock: match.clock,
    bidNotice: match.bidNotice,
    trumpNotice: match.trumpNotice,
    invalidHand: match.invalidHand,
    vote: match.vote,
    earlyResult: match.earlyResult,
    handResult: match.handResult,
    scorecardEndsAtMs: match.scorecardEndsAtMs,
    settings: match.settings,
    bots: match.bots,
    phase: match.phase,
    handNumber: match.handNumber,
    dealer: match.dealer,
    activePlayer: match.activePlayer,
    lifelines: match.lifelines,
    ending: match.ending,
    timers: match.timers,
    actionEpoch: match.actionEpoch,
  }
}
