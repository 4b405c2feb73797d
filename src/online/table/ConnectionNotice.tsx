import { Spinner } from '../../shell/controls/Spinner'
import type { ConnectionLabel } from './RoomModePage'
import './ConnectionNotice.css'

/** Lies over a live table while its line is down, and says why nothing moves and that the seat is not lost. */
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
