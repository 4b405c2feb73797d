import { buildKestaniDeck, type Card, seededShuffle, sortKestaniHand } from '../rules/cards'
import { eightCardHandHasPoints, firstBidderHasPoints, hasFourJacks, isOneSuitHand } from '../rules/deals'
import { firstBidderAfter, nextSeat, type SeatId } from '../rules/seats'
import type { KestaniMatchState } from './matchState'

const MAX_REJECTED_DEALS = 32

/** Added to the deal number if a hand turns out to be invalid after the bidding has begun, and is dealt again. */
const REDEAL_STEP = 8

type Hands = Readonly<Record<SeatId, readonly Card[]>>

/** Deals `cardsEach` cards to each player. The result depends only on the match seed and the parameters. */
function dealHands({ matchSeed, handIndex, dealer }: KestaniMatchState, dealNumber: number, cardsEach: number): Hands {
  const seed = (matchSeed * 1009 + handIndex * 7919 + dealNumber * 31) % 2147483647
  const deck = seededShuffle(buildKestaniDeck(), seed)
  const hands: Record<SeatId, Card[]> = { P1: [], P2: [], P3: [], P4: [] }
  let seat = firstBidderAfter(dealer)
  for (let i = 0; i < cardsEach * 4; i++) {
    hands[seat].push(deck[i])
    seat = nextSeat(seat)
  }
  return hands
}

const withNewHands = ({ players }: KestaniMatchState, hands: Hands) =>
  players.map((player) => ({ ...player, hand: sortKestaniHand(hands[player.seat]), hasPassedThisAuction: false }))

/** Deals the first four cards, again and again until the deal is valid. */
export function dealFirst4(state: KestaniMatchState): KestaniMatchState {
  const firstBidder = firstBidderAfter(state.dealer)
  for (let rejected = 0; rejected < MAX_REJECTED_DEALS; rejected++) {
    const invalidHandStreak = state.invalidHandStreak + rejected
    const hands = dealHands(state, invalidHandStreak + 1, 4)
    const isInvalid =
      !firstBidderHasPoints(hands[firstBidder]) ||
      Object.values(hands).some((hand) => isOneSuitHand(hand) || hasFourJacks(hand))
    if (isInvalid) continue
    return {
      ...state,
      players: withNewHands(state, hands),
      phase: 'BIDDING_PHASE_1',
      bidPhase: 'FIRST_4_CARDS',
      currentBid: null,
      activeBidder: firstBidder,
      invalidHandStreak,
    }
  }
  throw new Error(`Kestani29 dealFirst4: gave up after ${MAX_REJECTED_DEALS} invalid-hand redeals`)
}

/** Restarts the current hand with the same dealer and a new deal. */
export function dealHandAgain(state: KestaniMatchState): KestaniMatchState {
  return dealFirst4({
    ...state,
    phase: 'DEAL_FIRST_4',
    trump: null,
    trumpCard: null,
    currentBid: null,
    invalidHandStreak: state.invalidHandStreak + REDEAL_STEP,
  })
}

/** Deals all eight cards. The same deal number gives the same deck, so every player keeps the first four cards. */
export function dealRemaining4(state: KestaniMatchState): KestaniMatchState {
  const players = withNewHands(state, dealHands(state, state.invalidHandStreak + 1, 8))
  if (!players.every(({ hand }) => eightCardHandHasPoints(hand))) return dealHandAgain(state)
  return {
    ...state,
    players,
    phase: 'BIDDING_PHASE_2',
    bidPhase: 'AFTER_8_CARDS',
    activeBidder: firstBidderAfter(state.dealer),
  }
}
