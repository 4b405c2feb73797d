/*
 * Words the question that is put to players before they give up a seat. The kind of their own
 * table and the purpose of the new request select title, body and button labels; the decision
 * itself goes back through `onStay` or `onLeave`.
 */
import { Button } from '../../shell/controls/Button'
import { ConfirmDialog } from '../../table/confirm/ConfirmDialog'
import { JoiningLeavesMatch } from '../leavingCost/JoiningLeavesMatch'
import type { OwnTable } from './ownTableRules'
import { createsTable, type SeatRequest } from './privateTableState'

interface LeaveOwnTableProps {
  request: SeatRequest
  ownTable: OwnTable
  /**
   * Called by the stay button and also handed to the dialog as its own way of staying.
   */
  onStay: () => void
  onLeave: () => void
}

/** Asks for confirmation before the player leaves a table to open or join another one. */
export function LeaveOwnTable({ request, ownTable, onStay, onLeave }: LeaveOwnTableProps) {
  // According to `DECISIONS`, a join needs consent only during a running match. The two bodies for
  // a waiting table therefore speak just of opening a new one.
  const isJoining = !createsTable(request)
  // A player who waits alone closes the table by leaving it. With others there, the table goes on
  // without the player, so title and body say "leave" instead.
  const closesTable = ownTable.kind === 'waiting' && ownTable.isAlone
  const ownCode = <strong translate="no">{ownTable.roomId}</strong>
  return (
    <ConfirmDialog
      testId="private-table-leave-own"
      title={ownTable.kind === 'playing' ? 'LEAVE MATCH?' : closesTable ? 'CLOSE YOUR TABLE?' : 'LEAVE YOUR TABLE?'}
      body={
        ownTable.kind === 'playing' ? (
          <JoiningLeavesMatch code={isJoining ? request.code : null} ownCode={ownTable.roomId} />
        ) : closesTable ? (
          <>
            You can have one table at a time. A new one closes your table {ownCode}, and friends with its code can no
            longer join.
          </>
        ) : (
          <>You can have one table at a time. A new one means leaving your friends at table {ownCode}.</>
        )
      }
      stayLabel="Keep your table"
      onStay={onStay}
    >
      <div className="table-question__ways">
        <Button tone="gold" data-testid="private-table-leave-own-stay" onClick={onStay}>
          {ownTable.kind === 'playing' ? 'STAY IN MATCH' : 'KEEP MY TABLE'}
        </Button>
        <Button tone="danger" data-testid="private-table-leave-own-leave" onClick={onLeave}>
          {isJoining ? 'LEAVE AND JOIN' : 'OPEN NEW TABLE'}
        </Button>
      </div>
    </ConfirmDialog>
  )
}
