import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { ButtonLink } from '../../shell/controls/Button'
import { Notice } from '../../shell/controls/Notice'
import { leavingCostText, useLeavingCost } from '../leavingCost/useLeavingCost'
import { type PrivateRoomSession, useLastPrivateRoom } from '../room/privateRoomSession'
import { type ReservedTable, useReservedSeat } from '../room/useReservedSeat'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'
import { liveTablePath, waitingRoomPath } from '../waitingRoom/tablePaths'
import './ReturnToTable.css'

type ReturnToTableProps = {
  table: ReservedTable
  /**
   * True on pages where the player can join other tables. The text then explains that joining another table gives up
   * this seat.
   */
  isAmongTables?: boolean
}

/** The texts before and after the room code. */
const NOTICE_TEXTS = {
  waiting: ['Your table', 'is still open.'],
  playing: ['The match at your table', 'goes on.'],
  'rematch-vote': ['Your table', 'wants to play another match.'],
} as const

/** Returns a text that says what happens to the player's table if the player opens or joins another one. */
function leavingText(table: ReservedTable): string {
  if (table.kind === 'waiting' && table.isAlone) return ' A new table closes it.'
  return table.kind === 'waiting' || table.kind === 'playing' ? ' Another table means leaving this one.' : ''
}

/** A link back to the table at which the player still has a seat. */
export function ReturnToTable({ table, isAmongTables }: ReturnToTableProps) {
  const { pathname } = useLocation()
  const cost = useLeavingCost(table.kind === 'playing' ? table.roomId : null, { refetchKey: table })
  if (table.kind === 'unknown' || table.kind === 'none') return null
  const { kind, roomId } = table
  const [before, after] = NOTICE_TEXTS[kind]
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
        {before} <b translate="no">{roomId}</b> {after}
        {isAmongTables && leavingText(table)}
        {cost > 0 && ` ${leavingCostText(cost)}`}
      </Notice>
    </div>
  )
}

type GlobalReturnProps = {
  /** Called when it is known whether there is a table to return to. */
  onResult?: (canReturn: boolean) => void
}

/**
 * The link back to the player's table, for pages without a connection to the game server. The component connects only
 * if a seat is stored.
 */
export function GlobalReturnToTable({ onResult }: GlobalReturnProps) {
  const seat = useLastPrivateRoom()
  return seat && <ReturnIfSeatReserved seat={seat} onResult={onResult} />
}

function ReturnIfSeatReserved({ seat, onResult }: GlobalReturnProps & { seat: PrivateRoomSession }) {
  const socket = useGameSocket({ autoConnect: true })
  useAutoReconnect(socket)
  const table = useReservedSeat(socket, seat)
  useEffect(() => {
    if (table.kind !== 'unknown') onResult?.(table.kind !== 'none')
  }, [table.kind, onResult])
  return <ReturnToTable table={table} />
}
