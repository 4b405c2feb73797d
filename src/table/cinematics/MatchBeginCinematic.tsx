/*
 * Presents the players of a new match in two columns, one for each team. The seats are split by
 * team and passed to a column component that draws them in the order received. There is no timer
 * here: the parent shows and hides the announcement through `active`.
 */
import type { SeatId, Team } from '../../engine/rules/seats'
import { nameInitial } from '../../shell/texts/nameInitial'
import './openings.css'

/** How long the two teams are shown at the start of a match, in ms. */
export const MATCH_BEGIN_MS = 2200

/**
 * `id` must be unique within a team, because it is the React key, and it is shown in place of an
 * empty name.
 */
interface AnnouncedSeat {
  readonly id: SeatId
  readonly name: string
  readonly team: Team
  readonly isLocalPlayer: boolean
}

interface MatchBeginCinematicProps {
  active: boolean
  seats: readonly AnnouncedSeat[]
}

/** Shows the two teams of a new match. */
export function MatchBeginCinematic({ active, seats }: MatchBeginCinematicProps) {
  if (!active) return null
  return (
    <div className="pt-match-begin pt-veiled" data-testid="match-begin-cinematic" aria-hidden="true">
      <b className="pt-match-begin__banner pt-sign v-sheen">Match Begins</b>
      <div className="pt-match-begin__teams">
        <MatchBeginTeamColumn label="Team A" team="A" seats={seats.filter((seat) => seat.team === 'A')} />
        <i>vs</i>
        <MatchBeginTeamColumn label="Team B" team="B" seats={seats.filter((seat) => seat.team === 'B')} />
      </div>
    </div>
  )
}

interface MatchBeginTeamColumnProps {
  label: string
  team: Team
  seats: readonly AnnouncedSeat[]
}

function MatchBeginTeamColumn({ label, team, seats }: MatchBeginTeamColumnProps) {
  // A team without seats shows '—', so its column does not look broken.
  return (
    <div className="pt-match-begin__team" data-team={team}>
      <h3>{label}</h3>
      {seats.length === 0 && '—'}
      {seats.map(({ id, name, isLocalPlayer }) => (
        <span
          key={id}
          className="pt-match-begin__player"
          title={name}
          data-seat-id={id}
          data-is-local={isLocalPlayer ? 'true' : 'false'}
        >
          <b>{nameInitial(name)}</b>
          <span className="v-line">{name || id}</span>
        </span>
      ))}
    </div>
  )
}
