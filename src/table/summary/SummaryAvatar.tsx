import { AiPortrait } from '../../cardart/portraits/AiPortrait'
import { type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'

/** The portrait that a bot had at the table, or the first letter of the local player's name. */
export function SummaryAvatar({ seat, name }: { seat?: SeatId; name: string }) {
  const isPlayer = !seat || seat === 'P1'
  return (
    <span className="ms-face" aria-hidden="true">
      {isPlayer ? name.charAt(0).toUpperCase() : <AiPortrait name={name} team={TEAM_OF_SEAT[seat]} />}
    </span>
  )
}
