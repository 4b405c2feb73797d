import type { CSSProperties } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import './VoiceSeatRing.css'

interface VoiceSeatRingProps {
  seat: SeatId
  muted?: boolean
  hidden?: boolean
}

/**
 * A ring around the seat that glows with the volume of the player's voice. The voice chat writes the volume to a custom
 * property of the ring.
 */
export function VoiceSeatRing({ seat, muted = false, hidden = false }: VoiceSeatRingProps) {
  if (hidden) return null
  const level: CSSProperties & Record<'--seat-level', string> = { '--seat-level': `var(--voice-level-${seat}, 0)` }
  return (
    <div
      className={muted ? 'voice-seat-ring voice-seat-ring--muted' : 'voice-seat-ring'}
      style={level}
      data-voice-seat={seat}
      data-testid={`voice-seat-ring-${seat}`}
      data-vc-joined="true"
      aria-hidden="true"
    />
  )
}
