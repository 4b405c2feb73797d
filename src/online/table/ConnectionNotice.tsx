import { SEAT_HOLD_SECONDS } from '../../engine/wire/absence'
import { Spinner } from '../../shell/controls/Spinner'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import type { ConnectionLabel } from './RoomModePage'
import './ConnectionNotice.css'

/** Covers the table while the connection is down, and explains that the player's seat is not lost. */
export function ConnectionNotice({ connection }: { connection: ConnectionLabel }) {
  const isSeatUncertain = useTimePassed(SEAT_HOLD_SECONDS * 1000)
  return (
    <div
      className="v-note connection-notice"
      role="status"
      data-tone={connection.tone}
      data-testid="gprm-connection-notice"
    >
      <Spinner />
      <b>{connection.text}</b>
      {!isSeatUncertain && <span>Your seat is kept</span>}
    </div>
  )
}
