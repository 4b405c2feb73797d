import type { TableSeat } from '../../engine/view/tableView'
import { HAND_OPENING_MS, HandOpeningCeremony } from '../cinematics/HandOpeningCeremony'
import { MATCH_BEGIN_MS, MatchBeginCinematic } from '../cinematics/MatchBeginCinematic'
import { useTimePassed } from '../cinematics/useTimePassed'

interface HandOpeningProps {
  /** True for the first hand of a match. */
  isMatchBegin: boolean
  seats: readonly TableSeat[]
}

/** The animation for a new hand. Before the first hand it also shows the players. */
export function HandOpening({ isMatchBegin, seats }: HandOpeningProps) {
  const endMs = isMatchBegin ? MATCH_BEGIN_MS : HAND_OPENING_MS
  const isCeremonyStarted = useTimePassed(endMs - HAND_OPENING_MS)
  const isOver = useTimePassed(endMs)
  const dealer = seats.find((seat) => seat.isDealer)
  return (
    <>
      <HandOpeningCeremony
        active={isCeremonyStarted && !isOver}
        dealerName={dealer?.name ?? ''}
        dealerSeatPosition={dealer?.position ?? null}
      />
      <MatchBeginCinematic active={isMatchBegin && !isOver} seats={seats} />
    </>
  )
}
