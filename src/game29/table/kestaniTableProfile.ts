/*
 * Configures the shared card table for a 29-point game: the bids of both phases, the functions for
 * targets and life losses, the texts shown while a trump is locked or a hand is rejected, and the
 * styling marks. The rule functions are handed on by reference, so a change in the rules modules
 * reaches the table without an edit here. The invalid-hand texts start from the engine's set, and
 * the D1 and D5 entries override it because they come after the spread.
 */
import { INVALID_HAND_TEXTS } from '../../engine/rules/invalidHands'
import type { TableRuleProfile } from '../../table/profile/tableRuleProfile'
import {
  KESTANI_FIRST_PHASE_BIDS,
  KESTANI_SECOND_PHASE_BIDS,
  kestaniBidderTarget,
  kestaniOpponentThreshold,
} from '../rules/bids'
import { kestaniBidderLifeLoss, kestaniOpponentLifeLoss } from '../rules/lifePoints'

/**
 * Quoted by both reasons below, so they name the same values; a jack and a nine make 3 + 2 = 5
 * points.
 */
const CARD_VALUES = '(J=3, 9=2, A=1, 10=1)'

/** How the table of Kestani 29 differs from that of Velmora 304. */
export const KESTANI_TABLE_PROFILE: TableRuleProfile = Object.freeze({
  gameId: 'kestani29',
  firstPhaseBids: KESTANI_FIRST_PHASE_BIDS,
  secondPhaseBids: KESTANI_SECOND_PHASE_BIDS,
  trumpPickedWithBid: false,
  ownerOpensWithTrumpCardOnly: false,
  bidPanelWithoutValues: true,
  openTrumpMinBid: KESTANI_SECOND_PHASE_BIDS[0],
  closedOnlyTexts: {
    title: 'Lock the hidden trump',
    // The range in the second text is typed out, so it has to change together with the bid lists.
    bidderText: (seconds, isBidHighEnough) =>
      isBidHighEnough
        ? `Only the first bidder may open the trump. ${seconds} s to confirm.`
        : `Bids 16–19 keep the trump hidden. ${seconds} s to confirm.`,
    otherPlayersText: (bidder) => `${bidder} is locking the hidden trump`,
  },
  bidderTargetOf: kestaniBidderTarget,
  opponentThresholdOf: kestaniOpponentThreshold,
  bidderLifeLossOf: kestaniBidderLifeLoss,
  opponentLifeLossOf: kestaniOpponentLifeLoss,
  invalidHandTexts: {
    ...INVALID_HAND_TEXTS,
    INVALID_D1: {
      kind: 'D1',
      title: 'First asker · under 2 points',
      reason: `First asker has fewer than 2 card-points in their first 4 cards ${CARD_VALUES}.`,
    },
    INVALID_D5: {
      kind: 'D5',
      title: 'Full hand · under 3 points',
      reason: `A player holds fewer than 3 card-points across their full 8-card hand ${CARD_VALUES}.`,
    },
  },
  classPrefix: 'k29-pt-',
  feltLetter: 'K',
  feltNumeral: '29',
} satisfies TableRuleProfile)
