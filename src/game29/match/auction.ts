import { KESTANI_BIDS, KESTANI_FIRST_PHASE_BIDS } from '../rules/bids'
import { firstBidderAfter, kestaniTeamOf, nextSeat, type SeatId } from '../rules/seats'
import { type KestaniMatchState, playerAt } from './matchState'
import { startFirstTrick } from './play'

const isAuction = ({ phase }: KestaniMatchState) => phase === 'BIDDING_PHASE_1' || phase === 'BIDDING_PHASE_2'

export function placeKestaniBid(state: KestaniMatchState, seat: SeatId, value: number): KestaniMatchState {
  const { phase, activeBidder, bidPhase, currentBid } = state
  if (!isAuction(state)) throw new Error(`PLACE_BID in wrong phase: ${phase}`)
  if (seat !== activeBidder) throw new Error(`PLACE_BID: not ${seat}'s turn (active=${activeBidder})`)
  if (!KESTANI_BIDS[bidPhase].includes(value)) throw new Error(`PLACE_BID: ${value} not allowed in ${bidPhase}`)
  const teamId = kestaniTeamOf(seat)
  if (currentBid && value <= currentBid.value)
    throw new Error(`PLACE_BID: ${value} must exceed current bid ${currentBid.value}`)
  if (currentBid?.teamId === teamId) throw new Error(`PLACE_BID: ${seat} cannot outbid partner`)
  return advanceKestaniAuction({ ...state, currentBid: { bidder: seat, teamId, value, phase: bidPhase } })
}

/** Lets a seat pass. The first bidder has to open the bidding, so a pass of this seat counts as the lowest bid. */
export function passKestaniBid(state: KestaniMatchState, seat: SeatId): KestaniMatchState {
  if (!isAuction(state)) throw new Error(`PASS_BID in wrong phase: ${state.phase}`)
  if (seat !== state.activeBidder) throw new Error(`PASS_BID: not ${seat}'s turn`)
  const mustOpen = state.bidPhase === 'FIRST_4_CARDS' && !state.currentBid && seat === firstBidderAfter(state.dealer)
  if (mustOpen) return placeKestaniBid(state, seat, KESTANI_FIRST_PHASE_BIDS[0])
  const players = state.players.map((player) =>
    player.seat === seat ? { ...player, hasPassedThisAuction: true } : player,
  )
  return advanceKestaniAuction({ ...state, players })
}

/** Moves on to the next seat that has not passed, or ends the auction if no seat is left to outbid the highest bid. */
function advanceKestaniAuction(state: KestaniMatchState): KestaniMatchState {
  const { activeBidder, dealer, currentBid, trump } = state
  const eligibleSeats: SeatId[] = []
  let seat = activeBidder ?? dealer
  for (let i = 0; i < 4; i++) {
    seat = nextSeat(seat)
    if (!playerAt(state, seat)?.hasPassedThisAuction) eligibleSeats.push(seat)
  }
  const hasWon = eligibleSeats.length === 1 && eligibleSeats[0] === currentBid?.bidder
  if (eligibleSeats.length > 0 && !hasWon) return { ...state, activeBidder: eligibleSeats[0] }
  if (state.phase === 'BIDDING_PHASE_1') return { ...state, activeBidder: null, phase: 'TRUMP_SELECTION' }
  if (!currentBid || !trump || currentBid.bidder === trump.owner) return startFirstTrick(state)
  return { ...state, activeBidder: null, phase: 'TRUMP_RESELECTION' }
}
