/*
 * Draws a presence view as a coloured dot, taking the colour and label from the status. A seat
 * held by a bot also gets a cog, so that it does not differ by colour alone.
 */
import { type SeatPresenceView, seatPresenceColor, seatPresenceLabel } from './seatPresence'
import './SeatStatePip.css'

interface SeatStatePipProps {
  view: SeatPresenceView
  ariaLabel?: string
}

/** A dot whose colour shows the state of a player, such as online, reconnecting or replaced by a bot. */
export function SeatStatePip({ view, ariaLabel }: SeatStatePipProps) {
  // The title adds the seconds unless they are `undefined`, so an expired countdown still reads
  // "Reconnecting · 0s".
  const { playerId, status, secondsRemaining } = view
  const label = seatPresenceLabel(status)
  return (
    <span
      className="seat-state-pip"
      style={{ backgroundColor: seatPresenceColor(status) }}
      data-testid={`seat-state-pip-${playerId}`}
      data-status={status}
      role="img"
      aria-label={ariaLabel ?? `${playerId} ${label}`}
      title={secondsRemaining === undefined ? label : `${label} · ${secondsRemaining}s`}
    >
      {status === 'bot-temp' && <Cog />}
    </span>
  )
}

/**
 * The dashes of the outer circle form the teeth: its circumference is about 22.6, and a dash with
 * its gap takes 2.83, which gives 8 teeth.
 */
function Cog() {
  return (
    <svg className="seat-state-pip__cog" viewBox="0 0 12 12" aria-hidden="true" focusable="false">
      <circle cx={6} cy={6} r={3.6} fill="none" stroke="#0c1c33" strokeWidth={2.2} strokeDasharray="1.9 .93" />
      <circle cx={6} cy={6} r={2.2} fill="none" stroke="#0c1c33" strokeWidth={1.1} />
    </svg>
  )
}
