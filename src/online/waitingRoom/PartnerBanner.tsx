/*
 * Shows the fixed team pairs and, for a player with a seat, who their partner is.
 */
import { partnerOf, type SeatId } from '../../engine/rules/seats'
import type { RoomPlayer } from '../../engine/wire/roomSnapshots'
import './RoomCodeBar.css'

type PartnerBannerProps = { mySeat: SeatId | null; players: readonly RoomPlayer[] }

/** Names the player's partner, who sits opposite. */
export function PartnerBanner({ mySeat, players }: PartnerBannerProps) {
  // Without a seat this is null, and the line about the partner is left out.
  const partner = mySeat && partnerOf(mySeat)
  // Undefined while nobody sits there: a player at P1 then reads "Your partner: P3 — waiting".
  const name = players.find(({ playerId }) => playerId === partner)?.displayName.trim()
  return (
    <div className="v-note partner-banner" data-testid="private-room-partner-banner">
      <strong className="v-heading">Partners</strong>
      <span data-testid="private-room-team-a">Team A: P1 + P3</span>
      <span data-testid="private-room-team-b">Team B: P2 + P4</span>
      {partner && (
        <p className="v-line" data-testid="private-room-your-partner">
          Your partner: {partner} {name ? `(${name})` : '— waiting'}
        </p>
      )}
    </div>
  )
}
