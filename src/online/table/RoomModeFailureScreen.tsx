/*
 * Renders a full page for a table that the player cannot be shown, with a title, an explanation
 * and ways out. The caller chooses the texts and may supply a main link. Without one, the main
 * link leads to private play for a new table. The lobby link is always there.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { currentProduct } from '../../shell/product/product'
import { type ConnectionLabel, RoomModePage } from './RoomModePage'
import { TableBackControl, TableSettingsControl } from './TableControls'

interface RoomModeFailureScreenProps {
  title: string
  body: string
  roomId: string
  connection: ConnectionLabel
  /** A link to the table at which the player does have a seat. */
  action?: { to: string; text: string }
  /**
   * Prefix for the test ids of the title and of the links to a new table and the lobby. A link
   * supplied by the caller has a fixed id instead.
   */
  testId: string
}

/** Explains why this device has no seat at the table, and offers links to other pages. */
export function RoomModeFailureScreen(props: RoomModeFailureScreenProps) {
  const { title, body, roomId, connection, action, testId } = props
  const { privateTable, lobby } = currentProduct().routes
  // The links in the card replace the history entry, so the browser's back button does not lead to
  // this page again.
  return (
    <div data-testid="gamepage-room-mode">
      <TableBackControl to={privateTable} testId="gprm-pt-back-to-private-play" ariaLabel="Return to private play" />
      <TableSettingsControl />
      <RoomModePage title={title} titleTestId={`${testId}-title`} roomId={roomId} connection={connection}>
        <Card className="room-mode-note" role="status" aria-live="polite" data-testid={testId}>
          <p>{body}</p>
          <div className="v-ways">
            {action ? (
              <ButtonLink tone="gold" replace to={action.to} data-testid="private-room-rejoin">
                {action.text}
              </ButtonLink>
            ) : (
              <ButtonLink tone="gold" replace to={privateTable} data-testid={`${testId}-new-table`}>
                New table
              </ButtonLink>
            )}
            <ButtonLink replace to={lobby} data-testid={`${testId}-back-to-lobby`}>
              Back to Lobby
            </ButtonLink>
          </div>
        </Card>
      </RoomModePage>
    </div>
  )
}
