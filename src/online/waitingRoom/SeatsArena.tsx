/*
 * Lays out the four seats around the room code and works out for each what the player may do
 * there. It combines `room.lobby` (who sits where), `room.pending` (the seat being claimed) and
 * `invites`, and hands each `PrivateRoomSeat` finished flags and callbacks bound to its seat. It
 * keeps no state.
 */
import { SEATS, TEAM_OF_SEAT } from '../../engine/rules/seats'
import { waitingRoomCaption } from './lobby'
import { PrivateRoomSeat } from './PrivateRoomSeat'
import type { RoomInvites } from './useRoomInvites'
import type { WaitingRoom } from './useWaitingRoom'
import './SeatsArena.css'

type SeatsArenaProps = { room: WaitingRoom; invites: RoomInvites; photoUrl: string | null }

/** The table with its four seats, and in the centre the reason why the match has not started. */
export function SeatsArena({ room, invites, photoUrl }: SeatsArenaProps) {
  const { code, lobby, pending, isConnected, hasSeat } = room
  // False before the first snapshot. The player cannot choose a seat then, because the free seats are not known yet.
  const isKnown = room.banner.kind !== 'connecting'
  // Changes the label and the icon of the code button, so the player sees that the copy worked.
  const isCopied = invites.copyState === 'copied'
  return (
    <div
      className="seats-arena"
      data-my-team={lobby.mySeat ? TEAM_OF_SEAT[lobby.mySeat] : undefined}
      data-testid="private-room-seats"
    >
      <div className="arena-felt" aria-hidden="true" />
      <div className="arena-stage" data-testid="private-room-arena-stage">
        <button
          type="button"
          className="v-button arena-code"
          aria-label={isCopied ? 'Room code copied' : 'Copy room code'}
          data-testid="private-room-arena-code"
          onClick={invites.copy}
        >
          <span>Room</span>
          <strong translate="no">{code}</strong>
          <span>{isCopied ? '✓' : '⧉'}</span>
        </button>
        <div className="v-heading arena-teams" data-testid="private-room-arena-team-line">
          <b>US</b> <i>VS</i> <b>THEM</b>
        </div>
        <p className="v-note" data-testid="private-room-arena-caption">
          {waitingRoomCaption(lobby)}
        </p>
      </div>
      <ul aria-label="Seats">
        {SEATS.map((seat) => {
          // The loop runs over `SEATS` rather than the players, so free seats appear too and the
          // order stays fixed.
          const player = lobby.players.find(({ playerId }) => playerId === seat)
          // Before the first snapshot the lobby counts as open and empty, so seats can already
          // look selectable; `canClaim` keeps their button disabled until then. With a seat at P1
          // and P2 taken, P3 and P4 are selectable; once the phase is no longer LOBBY, none is.
          const isSelectable = !player && lobby.isOpen && hasSeat && seat !== lobby.mySeat
          return (
            <PrivateRoomSeat
              key={seat}
              seat={seat}
              player={player}
              isMe={seat === lobby.mySeat}
              isHost={seat === lobby.hostSeat}
              isSelectable={isSelectable}
              photoUrl={photoUrl}
              isClaiming={pending.seat === seat}
              canClaim={isConnected && isKnown && pending.seat === null}
              onClaim={() => room.sitAt(seat)}
              onInvite={lobby.isHost ? () => invites.inviteTo(seat) : undefined}
              inviteStatus={invites.seatStatusOf(seat)}
            />
          )
        })}
      </ul>
    </div>
  )
}
