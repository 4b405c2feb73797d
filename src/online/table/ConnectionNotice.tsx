import { Spinner } from '../../shell/controls/Spinner'
import type { ConnectionLabel } from './RoomModePage'
import './ConnectionNotice.css'

/** Over a live table: why nothing moves, and that the seat is not lost. */
export function ConnectionNotice({ connection }: { connection: ConnectionLabel }) {
  if (connection.tone === 'connected') return null
  return (
    <div className="connection-notice" role="status" data-tone={connection.tone} data-testid="gprm-connection-notice">
      <Spinner />
      <b>{connection.text}</b>
      <span>Your seat is kept for you</span>
    </div>
  )
}
