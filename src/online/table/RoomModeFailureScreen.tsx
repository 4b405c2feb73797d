import { ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { currentProduct } from '../../shell/product/product'
import { type ConnectionLabel, RoomModePage } from './RoomModePage'
import { TableBackControl, TableSettingsControl } from './TableControls'
import './RoomModeFailureScreen.css'

interface RoomModeFailureScreenProps {
  title: string
  body: string
  roomId: string
  connection: ConnectionLabel
  /** Nobody plays here any more: only another table leads on. */
  isOver?: boolean
  testId: string
}

/** There is no seat to bind here: it says why, and where to go. */
export function RoomModeFailureScreen(props: RoomModeFailureScreenProps) {
  const { title, body, roomId, connection, isOver = false, testId } = props
  const { privateTable, lobby } = currentProduct().routes
  return (
    <div data-testid="gamepage-room-mode">
      <TableBackControl to={privateTable} testId="gprm-pt-back-to-private-play" ariaLabel="Return to private play" />
      <TableSettingsControl />
      <RoomModePage title={title} titleTestId={`${testId}-title`} roomId={roomId} connection={connection}>
        <Card className="room-failure" role="status" aria-live="polite" data-testid={testId}>
          <p>{body}</p>
          <div className="room-failure-ways">
            <ButtonLink
              tone="gold"
              to={privateTable}
              data-testid={isOver ? `${testId}-new-table` : 'private-room-rejoin'}
            >
              {isOver ? 'New table' : 'Rejoin Table'}
            </ButtonLink>
            {!isOver && (
              <ButtonLink to={`/private-room/${encodeURIComponent(roomId)}`} data-testid={`${testId}-back-to-waiting`}>
                Back to waiting room
              </ButtonLink>
            )}
            <ButtonLink to={lobby} data-testid={`${testId}-back-to-lobby`}>
              Back to Lobby
            </ButtonLink>
          </div>
        </Card>
      </RoomModePage>
    </div>
  )
}
