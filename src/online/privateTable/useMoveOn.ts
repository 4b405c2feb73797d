import { useEffect, useRef } from 'react'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { isMatchRunning } from '../room/isMatchRunning'
import type { PrivateTableFlowState } from './privateTableFlow'

/** Long enough to read that it worked. */
const MOVE_ON_MS = 250
/** After a match the next one begins in a moment; only who waits longer needs the waiting room. */
const REUNION_MS = 4000

/** Leads a seated player on to the table, once there was time to read that it worked. */
export function useMoveOn(
  flow: PrivateTableFlowState,
  lastPublicSnapshot: RoomPublicSnapshot | null,
  onMoveOn: (roomId: string, isPlaying: boolean) => void,
): void {
  const latestMoveOn = useRef(onMoveOn)
  latestMoveOn.current = onMoveOn

  // The page also asks for the state of the table before.
  const isThere = 'roomId' in flow && flow.roomId === lastPublicSnapshot?.roomId
  const table = isThere ? lastPublicSnapshot : null
  const isPlaying = table !== null && isMatchRunning(table)
  const isReunion = table?.awaits !== undefined
  useEffect(() => {
    if (flow.kind !== 'created' && flow.kind !== 'joined') return
    const moveOn = () => latestMoveOn.current(flow.roomId, isPlaying)
    const timer = setTimeout(moveOn, isReunion ? REUNION_MS : MOVE_ON_MS)
    return () => clearTimeout(timer)
  }, [flow, isPlaying, isReunion])
}
