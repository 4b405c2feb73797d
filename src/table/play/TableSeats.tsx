import { useCallback } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { TABLE_PHASE, TableHandlers, TableSeat } from '../../engine/view/tableView'
import type { HeadToHeadState } from '../seats/headToHead'
import { PlayerSeat } from '../seats/PlayerSeat'
import { SeatTakeoverBanner } from '../seats/SeatTakeoverBanner'
import { presenceOfSeat, TRANSIT_PRESENCE } from '../seats/seatPresence'
import { CapturedPile } from '../trick/CapturedPile'

export interface SeatExtras {
  /** The seats that have joined the voice chat. */
  voiceActiveSeats?: ReadonlySet<SeatId>
  /** The seats that the local player has muted. */
  voiceLocallyMutedSeats?: ReadonlySet<SeatId>
  seatRivalries?: ReadonlyMap<SeatId, HeadToHeadState>
}

/** In these phases no player has to act, so no seat is highlighted. */
const IDLE_PHASES: readonly TABLE_PHASE[] = [
  'DEAL_FIRST_4',
  'DEAL_REMAINING_4',
  'TRICK_PAUSE',
  'SCORECARD',
  'MATCH_END',
]

const TAKEOVER_NOTE_MS = 60_000

/**
 * True if a bot took over the seat some time ago. The banner of disconnected players then omits the seat, because the
 * seat's own badge is enough.
 */
const isTakeoverOld = ({ isLocalPlayer, botTookOver, droppedAtMs }: TableSeat) =>
  !isLocalPlayer && botTookOver === true && droppedAtMs !== undefined && Date.now() - droppedAtMs > TAKEOVER_NOTE_MS

interface TableSeatsProps extends SeatExtras {
  phase: TABLE_PHASE
  seats: readonly TableSeat[]
  on: Pick<TableHandlers, 'onTapSeat' | 'onLocalSeatReclaim'>
}

/** The four players with their cards, and a banner that lists disconnected players. */
export function TableSeats(props: TableSeatsProps) {
  const { phase, on, voiceActiveSeats, voiceLocallyMutedSeats, seatRivalries } = props
  const isIdlePhase = IDLE_PHASES.includes(phase)
  const seats = isIdlePhase ? props.seats.map((seat) => ({ ...seat, isActive: false })) : props.seats
  // After the match the banner lists no players, because none of them needs to reconnect.
  const seatPresences =
    phase === 'MATCH_END' ? [] : seats.filter((seat) => !isTakeoverOld(seat)).map((seat) => presenceOfSeat(seat))
  const isPlayerDisconnected = seatPresences.some(({ status }) => TRANSIT_PRESENCE.has(status))
  const localId = seats.find((seat) => seat.isLocalPlayer)?.id
  const isLocal = useCallback((seat: SeatId) => seat === localId, [localId])
  return (
    <>
      {seats.map((seat) => (
        <PlayerSeat
          key={seat.id}
          seat={seat}
          onTapSeat={on.onTapSeat}
          voiceActive={voiceActiveSeats?.has(seat.id)}
          voiceLocalMuted={voiceLocallyMutedSeats?.has(seat.id)}
          rivalry={seatRivalries?.get(seat.id)}
        />
      ))}
      {seats.map((seat) => (
        <CapturedPile key={seat.id} position={seat.position} count={seat.capturedTrickCount} />
      ))}
      {isPlayerDisconnected && (
        <SeatTakeoverBanner
          views={seatPresences}
          displayNames={Object.fromEntries(seats.map((seat) => [seat.id, seat.name]))}
          isLocalSeatInTransit={isLocal}
          onLocalReclaim={on.onLocalSeatReclaim}
        />
      )}
    </>
  )
}
