/*
 * Shows the photo of a player until the image fails to load, and from then on the given fallback.
 */
import { type ReactNode, useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'

interface SeatAvatarPhotoProps {
  src: string
  fallback: ReactNode
  seatId: SeatId
}

export function SeatAvatarPhoto({ src, fallback, seatId }: SeatAvatarPhotoProps) {
  // Never goes back to false in a mounted component, so a changed `src` is only tried if the
  // parent also changes the key.
  const [isBroken, setBroken] = useState(false)
  if (isBroken) return fallback
  return (
    <img
      src={src}
      alt=""
      draggable={false}
      data-testid={`player-seat-${seatId}-avatar-photo`}
      onError={() => setBroken(true)}
    />
  )
}
