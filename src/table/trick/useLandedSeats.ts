import { useEffect, useState } from 'react'
import { SEATS, type SeatId } from '../../engine/rules/seats'
import { TRICK_LANDING_MS } from '../stage/tableGeometry'

/**
 * Returns the seats whose played cards have reached the trick. Seats are added once no further card has been played for
 * the duration of the animation.
 */
export function useLandedSeats(owners: readonly SeatId[]): readonly SeatId[] {
  const [landed, setLanded] = useState<readonly SeatId[]>([])
  const key = SEATS.filter((seat) => owners.includes(seat)).join()
  useEffect(() => {
    const seatsWithCard = SEATS.filter((seat) => key.includes(seat))
    setLanded((before) => before.filter((seat) => seatsWithCard.includes(seat)))
    if (seatsWithCard.length === 0) return
    const timer = setTimeout(() => setLanded(seatsWithCard), TRICK_LANDING_MS)
    return () => clearTimeout(timer)
  }, [key])
  return landed
}
