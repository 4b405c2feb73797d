import { useCallback } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { TableHandlers, TableSeat } from '../../engine/view/tableView'
import type { HeadToHeadState } from '../seats/headToHead'
import { PlayerSeat } from '../seats/PlayerSeat'
import { SeatTakeoverBanner } from '../seats/SeatTakeoverBanner'
import { presenceOfSeat } from '../seats/seatPresence'
import { CapturedPile } from '../trick/CapturedPile'

export interface TableCompany {
  /** Seats in the voice chat. */
  voiceActiveSeats?: ReadonlySet<SeatId>
  /** Seats that the player here has muted. */
  voiceLocallyMutedSeats?: ReadonlySet<SeatId>
  seatRivalries?: ReadonlyMap<SeatId, HeadToHeadState>
}

interface TableSeatsProps extends TableCompany {
  seats: readonly TableSeat[]
  on: Pick<TableHandlers, 'onTapSeat' | 'onLocalSeatReclaim'>
}

/** The four players with what lies before them, and word of those who are away. */
export function TableSeats(props: TableSeatsProps) {
  const { seats, on, voiceActiveSeats, voiceLocallyMutedSeats, seatRivalries } = props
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
        <CapturedPile key={seat.id} where={seat.position} count={seat.capturedTrickCount} />
      ))}
      <SeatTakeoverBanner
        views={seats.map((seat) => presenceOfSeat(seat))}
        displayNames={Object.fromEntries(seats.map((seat) => [seat.id, seat.name]))}
        isLocalSeatInTransit={isLocal}
        onLocalReclaim={on.onLocalSeatReclaim}
      />
    </>
  )
}
