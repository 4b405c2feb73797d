import type { TableView } from '../../engine/view/tableView'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { TableNotices } from '../../table/frame/TableNotices'
import { CardPointsHelper } from '../../table/practice/CardPointsHelper'
import { connectionLabel, isConnectionUp } from '../socket/connectionStatus'
import type { GameSocket } from '../socket/useGameSocket'
import { ConnectionNotice } from './ConnectionNotice'
import './AroundTable.css'

interface AroundTableProps {
  socket: GameSocket
  table: RoomPublicSnapshot
  view: TableView
  /** Why the last command was refused. */
  errorText: string | null
}

/** What stands beside an online table, each piece in its own place. */
export function AroundTable({ socket, table, view, errorText }: AroundTableProps) {
  return (
    <>
      <TableNotices
        seats={view.seats}
        trumpOpening={table.trumpOpeningNotice ?? null}
        bidResult={table.bidResultNotice ?? null}
      />
      <CardPointsHelper />
      {!isConnectionUp(socket.connection) && <ConnectionNotice connection={connectionLabel(socket.connection)} />}
      <div className="table-error" role="status" aria-live="polite">
        {errorText && <span data-testid="gprm-pt-error-toast">{errorText}</span>}
      </div>
    </>
  )
}
