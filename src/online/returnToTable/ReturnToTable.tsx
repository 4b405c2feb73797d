import { useLocation } from 'react-router'
import { ButtonLink } from '../../shell/controls/Button'
import { Notice } from '../../shell/controls/Notice'
import { leavingCostText, useLeavingCost } from '../leavingCost/useLeavingCost'
import { type PrivateRoomSession, useLastPrivateRoom } from '../room/privateRoomSession'
import { type HeldTable, useHeldTable } from '../room/useHeldTable'
import { useGameSocket } from '../socket/useGameSocket'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { liveTablePath, waitingRoomPath } from '../waitingRoom/tablePaths'
import './ReturnToTable.css'

type ReturnToTableProps = {
  table: HeldTable
  /** The page offers seats at other tables, so players read what taking one does to this one. */
  isAmongTables?: boolean
}

/** What stands before the table's code, and after it. */
const WORDS = {
  waiting: ['Your table', 'is still open.'],
  playing: ['The match at your table', 'goes on.'],
  meeting: ['Your table', 'wants to play another match.'],
} as const

/** The way back to a table at which the player still has a seat. */
export function ReturnToTable({ table, isAmongTables }: ReturnToTableProps) {
  const { pathname } = useLocation()
  const cost = useLeavingCost(table.kind === 'playing' ? table.roomId : null, { occasion: table })
  if (table.kind === 'unknown' || table.kind === 'none') return null
  const { kind, roomId } = table
  const [before, after] = WORDS[kind]
  return (
    <div className="return-to-table" role="status" data-testid="return-to-table">
      <Notice
        action={
          <ButtonLink
            size="small"
            tone="green"
            to={kind === 'waiting' ? waitingRoomPath(roomId) : liveTablePath(roomId)}
            state={{ cameFrom: pathname }}
            data-testid="return-to-table-go"
          >
            Return to your table
          </ButtonLink>
        }
      >
        {before} <b>{roomId}</b> {after}
        {kind === 'playing' && isAmongTables && ' Another table means leaving this one.'}
        {cost > 0 && ` ${leavingCostText(cost)}`}
      </Notice>
    </div>
  )
}

/** The same on pages without a line of their own to the game server: they get one only while a seat is stored. */
export function ReturnFromAnywhere() {
  const seat = useLastPrivateRoom()
  return seat && <AskedReturn seat={seat} />
}

function AskedReturn({ seat }: { seat: PrivateRoomSession }) {
  const socket = useGameSocket({ autoConnect: true })
  useSteadyConnection(socket)
  return <ReturnToTable table={useHeldTable(socket, seat)} />
}
