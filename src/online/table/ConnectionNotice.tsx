import { useState } from 'react'
import { Spinner } from '../../shell/controls/Spinner'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import type { ConnectionLabel } from './RoomModePage'
import './ConnectionNotice.css'

/** As long as the game server holds the seat of somebody who dropped out of a match. */
const SEAT_HELD_MS = 120_000

/** Over a live table while its line is down: why nothing moves, and how long the seat is safe. */
export function ConnectionNotice({ connection }: { connection: ConnectionLabel }) {
  const [heldUntilMs] = useState(() => Date.now() + SEAT_HELD_MS)
  const seconds = useSecondsLeft(heldUntilMs)
  return (
    <div className="connection-notice" role="status" data-tone={connection.tone} data-testid="gprm-connection-notice">
      <Spinner />
      <b>{connection.text}</b>
      {/* Said once, not each second. */}
      <span aria-hidden="true">{seconds ? `Your seat is kept for ${seconds}s` : 'Still trying to get back'}</span>
    </div>
  )
}
