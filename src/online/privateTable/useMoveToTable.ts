import { useEffect, useRef } from 'react'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ReservedTable } from '../room/useReservedSeat'
import type { PrivateTableFlowState } from './privateTableFlow'

/** The delay before the next page opens, so that the player can read the success message. */
const REDIRECT_MS = 250
/**
 * The delay before the waiting room of a rematch opens. The match usually starts earlier, and the table opens instead.
 */
const REMATCH_WAIT_MS = 4000

/** Opens the waiting room, or the table of a match that has started, shortly after the player got a seat. */
export function useMoveToTable(
  flow: PrivateTableFlowState,
  lastPublicSnapshot: RoomPublicSnapshot | null,
  reservedTable: ReservedTable,
  onMoveOn: (roomId: string, hasMatch: boolean) => void,
): void {
  const latestMoveOn = useRef(onMoveOn)
  latestMoveOn.current = onMoveOn

  // The last snapshot may still be that of the previous table.
  const isCurrentTable = 'roomId' in flow && flow.roomId === lastPublicSnapshot?.roomId
  const table = isCurrentTable ? lastPublicSnapshot : null
  // A player who returns to a seat receives no snapshot on this page.
  const isReturning = 'roomId' in flow && 'roomId' in reservedTable && flow.roomId === reservedTable.roomId
  // Also true after the match, because the table's page then shows the result and the vote on a rematch.
  const hasMatch = table ? table.phase !== 'LOBBY' && !table.abandoned : isReturning && reservedTable.kind !== 'waiting'
  const isRematch = table?.awaits !== undefined
  useEffect(() => {
    if (flow.kind !== 'created' && flow.kind !== 'joined') return
    const moveOn = () => latestMoveOn.current(flow.roomId, hasMatch)
    const timer = setTimeout(moveOn, isRematch ? REMATCH_WAIT_MS : REDIRECT_MS)
    return () => clearTimeout(timer)
  }, [flow, hasMatch, isRematch])
}
