import type { BotTier } from '../../engine/rules/botNames'
import type { Card } from '../rules/cards'
import { STARTING_LIFE_POINTS } from '../rules/lifePoints'
import { firstBidderAfter, kestaniTeamOf, nextDealer, type SeatId } from '../rules/seats'
import type { TRUMP_MODE } from '../rules/tricks'
import { passKestaniBid, placeKestaniBid } from './auction'
import { dealFirst4 } from './deal'
import type { KestaniMatchState } from './matchState'
import { playKestaniCard, requestTrumpReveal } from './play'
import { selectKestaniTrump } from './trump'

export interface KestaniMatchSetup {
  readonly players: readonly {
    readonly seat: SeatId
    readonly displayName: string
    readonly isBot: boolean
    readonly botTier?: BotTier
  }[]
  readonly matchSeed?: number
  readonly dealer?: SeatId
  readonly humanSeat?: SeatId
}

export type KestaniAction =
  | { readonly type: 'PLACE_BID'; readonly bidder: SeatId; readonly value: number }
  | { readonly type: 'PASS_BID'; readonly bidder: SeatId }
  | { readonly type: 'SELECT_TRUMP_CARD'; readonly bidder: SeatId; readonly card: Card; readonly mode: TRUMP_MODE }
  | { readonly type: 'PLAY_CARD'; readonly player: SeatId; readonly card: Card; readonly playClosed: boolean }
  | { readonly type: 'REQUEST_TRUMP_REVEAL'; readonly player: SeatId }
  | { readonly type: 'ADVANCE_AFTER_TRICK' }
  | { readonly type: 'ADVANCE_AFTER_HAND' }

/** Creates a match and deals the first four cards. */
export function createKestaniMatch({
  players,
  matchSeed = Math.floor(Math.random() * 1_000_000_000),
  dealer = 'P4',
  humanSeat = 'P1',
}: KestaniMatchSetup): KestaniMatchState {
  return dealFirst4({
    phase: 'DEAL_FIRST_4',
    matchSeed,
    handIndex: 0,
    dealer,
    players: players.map((player) => ({
      ...player,
      teamId: kestaniTeamOf(player.seat),
      hand: [],
      hasPassedThisAuction: false,
    })),
    currentBid: null,
    bidPhase: 'FIRST_4_CARDS',
    activeBidder: null,
    trump: null,
    trumpCard: null,
    currentTrick: null,
    completedTricks: [],
    trickWinners: [],
    currentLeaderSeat: firstBidderAfter(dealer),
    matchPoints: STARTING_LIFE_POINTS,
    lastHandResult: null,
    matchWinnerTeam: null,
    humanSeat,
    invalidHandStreak: 0,
  })
}

function advanceAfterHand(state: KestaniMatchState): KestaniMatchState {
  if (state.phase !== 'HAND_RESOLVED') throw new Error(`ADVANCE_AFTER_HAND in wrong phase: ${state.phase}`)
  const dealer = nextDealer(state.dealer)
  return dealFirst4({
    ...state,
    phase: 'DEAL_FIRST_4',
    dealer,
    handIndex: state.handIndex + 1,
    bidPhase: 'FIRST_4_CARDS',
    currentBid: null,
    activeBidder: null,
    trump: null,
    trumpCard: null,
    currentTrick: null,
    completedTricks: [],
    trickWinners: [],
    currentLeaderSeat: firstBidderAfter(dealer),
    invalidHandStreak: 0,
  })
}

/** Returns the next state without modifying the given one. Throws if the rules do not allow the action. */
export function applyKestaniAction(state: KestaniMatchState, action: KestaniAction): KestaniMatchState {
  switch (action.type) {
    case 'PLACE_BID':
      return placeKestaniBid(state, action.bidder, action.value)
    case 'PASS_BID':
      return passKestaniBid(state, action.bidder)
    case 'SELECT_TRUMP_CARD':
      return selectKestaniTrump(state, action.bidder, action.card, action.mode)
    case 'PLAY_CARD':
      return playKestaniCard(state, action.player, action.card, action.playClosed)
    case 'REQUEST_TRUMP_REVEAL':
      return requestTrumpReveal(state)
    case 'ADVANCE_AFTER_TRICK':
      return state
    case 'ADVANCE_AFTER_HAND':
      return advanceAfterHand(state)
  }
}
