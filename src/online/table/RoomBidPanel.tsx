/*
 * Describes in words whom the bidding is waiting for, and shows the error of the last command. The
 * text follows from the phase of the timing window, the current bid and the bid history. Without a
 * window and without an error, nothing is rendered.
 */
import { firstAskerAfter, SEATS, type SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { roomTeamIdOf } from '../room/roomView'

const HIGH_ASK_TEXT = 'High-ask window open — any eligible seat may call 120.'

const hasAskedInRoom = ({ askHistory = [] }: RoomPublicSnapshot, seat: SeatId) =>
  askHistory.some(({ action, playerId }) => action === 'ASK' && playerId === seat)

/** Returns the seat that has to bid next. */
function seatToBid(table: RoomPublicSnapshot): SeatId | undefined {
  const { askTimingWindow, currentBid, dealer } = table
  // Checked before the current bid, because an opening may not have one yet. With P4 as dealer the
  // result is P1.
  if (askTimingWindow?.phase === 'OPENING') return dealer ? firstAskerAfter(dealer) : 'P1'
  if (!currentBid || askTimingWindow?.phase === 'HIGH_ASK_INITIAL') return undefined
  // Takes the first seat in table order that belongs to the other team and has not bid yet. If
  // Team A holds the bid and P2 has bid, this is P4.
  return SEATS.find((seat) => roomTeamIdOf(seat) !== currentBid.teamId && !hasAskedInRoom(table, seat))
}

function waitingText(table: RoomPublicSnapshot): string {
  // Without this case the text would name an "opponent", since no single seat is due here.
  if (table.askTimingWindow?.phase === 'HIGH_ASK_INITIAL') return HIGH_ASK_TEXT
  return `Waiting for ${seatToBid(table) ?? 'opponent'}…`
}

/** Describes the bidding as text, for a table that cannot be rendered. */
export function RoomBidPanel({ table, error }: { table: RoomPublicSnapshot; error: string | null }) {
  const isOpen = table.askTimingWindow?.phase !== undefined
  if (!isOpen && !error) return null
  return (
    <section className="v-card" aria-label="Bidding actions" data-testid="gprm-bid-panel">
      <h2 className="v-heading">Bidding</h2>
      {isOpen && (
        <p role="status" data-testid="gprm-bid-waiting">
          {waitingText(table)}
        </p>
      )}
      {error && <p data-testid="gprm-bid-error">{error}</p>}
    </section>
  )
}
