import type { SeatId, Team } from '../../engine/rules/seats'

export interface BidResult {
  readonly bidder: SeatId
  readonly bidderTeam: Team
  readonly bid: number
  /**
   * Tells whether the bid was placed on four or on eight cards. The type is a string, because a newer game server may
   * send further values.
   */
  readonly source: string
  readonly untilMs: number
}

export interface BidResultViewer {
  readonly bidderName: string
  readonly localTeam: Team | null
  readonly localSeat: SeatId | null
}

/** Returns the texts that announce the winner of the bidding, from the viewer's side. */
export function bidResultNoticeModel({ bidder, bidderTeam }: BidResult, viewer: BidResultViewer) {
  const { bidderName, localTeam, localSeat } = viewer
  const nameLabel = localSeat === bidder ? 'You' : bidderName || 'Player'
  if (localTeam === null) return { nameLabel, phrase: `Team ${bidderTeam} won the bid` }
  return { nameLabel, phrase: bidderTeam === localTeam ? 'Your team won the bid' : 'Opponents won the bid' }
}
