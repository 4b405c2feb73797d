import { firstAskerAfter, nextSeat, type SeatId, TEAM_OF_SEAT, type Team, teamIdOfSeat } from '../../engine/rules/seats'

export { nextSeat, SEATS, type SeatId, type TEAM_ID, type Team } from '../../engine/rules/seats'

export const partnerSeat = (seat: SeatId): SeatId => nextSeat(nextSeat(seat))

export const previousSeat = (seat: SeatId): SeatId => nextSeat(partnerSeat(seat))

/** Returns the seat that opens the bidding. It also leads the first trick, whichever seat wins the bidding. */
export const firstBidderAfter = firstAskerAfter

export const nextDealer = (dealer: SeatId): SeatId => nextSeat(dealer)

export const kestaniTeamOf = teamIdOfSeat

export const kestaniTeamLetter = (seat: SeatId): Team => TEAM_OF_SEAT[seat]
