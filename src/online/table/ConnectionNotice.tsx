import { Spinner } from '../../shell/controls/Spinner'
import type { ConnectionLabel } from './RoomModePage'
import './ConnectionNotice.css'

/** Covers the table while the connection is down, and explains that the player's seat is not lost. */
export const ConnectionNotice = ({ connection }: { connection: ConnectionLabel }) => (
  <div
    className="v-note connection-notice"
    role="status"
    data-tone={connection.tone}
    data-testid="gprm-connection-notice"
  >
    <Spinner />
    <b>{connection.text}</b>
    <span>Your seat is kept</span>
  </div>
)
