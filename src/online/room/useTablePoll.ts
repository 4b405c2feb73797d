import { useEffect, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerError } from '../../engine/wire/serverFrames'
import type { GameSocket } from '../socket/useGameSocket'
import { isFatalRebindError, isTableGone } from './errorTexts'
import { clearLastPrivateRoom, readLastPrivateRoom } from './privateRoomSession'
import { seatCredentials } from './seatCredentials'

const POLL_INTERVAL_MS = 6000
const MIN_POLL_INTERVAL_MS = 3000

export type TableReport = {
  /** The last known state of the table. */
  table: RoomPublicSnapshot | null
  /** Whether the player has a seat at the table, on any page or device. Null until the server has replied. */
  hasSeat: boolean | null
  /** The server's error once the table no longer exists. */
  ending: ServerError | null
}

type PollOptions = {
  /** The table whose state is requested. Null if there is none. */
  roomId: string | null
  /** The token of the seat that this device has stored. */
  reconnectToken?: string
  /** False if the page already has the player's seat. */
  checksSeat: boolean
  /** True if the state of the table is also needed when the player has no seat there. */
  isPublic: boolean
}

/** Returns the newer state of a table, from what the server has sent by itself and on request. */
export const newerSnapshot = (pushed: RoomPublicSnapshot | null, polled: RoomPublicSnapshot | null) =>
  (polled?.revision ?? -1) > (pushed?.revision ?? -1) ? polled : pushed

const NO_REPORT: TableReport = { table: null, hasSeat: null, ending: null }

/**
 * Requests the state of a table at regular intervals, and whether the player has a seat there. Does not move the seat to
 * this page.
 */
export function useTablePoll(
  { isConnected, request }: Pick<GameSocket, 'isConnected' | 'request'>,
  { roomId, reconnectToken, checksSeat, isPublic }: PollOptions,
): TableReport {
  const [result, setResult] = useState({ roomId, report: NO_REPORT })
  const report = result.roomId === roomId ? result.report : NO_REPORT
  const hasEnded = report.ending !== null

  useEffect(() => {
    if (!isConnected || !roomId || hasEnded) return
    let isActive = true
    let isSeatPossible = checksSeat
    let lastPolledAtMs = Number.NEGATIVE_INFINITY

    function update(change: Partial<TableReport>): void {
      setResult((last) => ({
        roomId,
        report: { ...(last.roomId === roomId ? last.report : NO_REPORT), ...change },
      }))
    }

    async function poll(includesSeat = isSeatPossible): Promise<void> {
      if (!isActive || !roomId) return
      lastPolledAtMs = performance.now()
      const outcome = await request({
        type: 'GET_PUBLIC_STATE',
        requestId: newRequestId('table'),
        roomId,
        ...(includesSeat && seatCredentials(reconnectToken)),
      })
      if (!isActive || outcome.kind === 'unanswered') return
      if (outcome.kind === 'ok') {
        const { publicSnapshot: table = null } = outcome.reply
        update({ table, ...(includesSeat && { hasSeat: true }) })
        return
      }
      const ending = isTableGone(outcome) ? outcome : null
      if (ending || isFatalRebindError(outcome)) {
        isSeatPossible = false
        update({ ending, ...(checksSeat && { hasSeat: false }) })
        // Forgets the stored seat, unless another page has stored a newer token in the meantime.
        if (reconnectToken && readLastPrivateRoom(roomId)?.reconnectToken === reconnectToken) clearLastPrivateRoom()
        isActive = !ending && isPublic
      }
      // Everybody may see the state of the table, also while the server cannot check who is asking.
      if (includesSeat && isPublic) void poll(false)
    }

    const pollIfVisible = () => {
      if (document.visibilityState === 'visible' && performance.now() - lastPolledAtMs >= MIN_POLL_INTERVAL_MS)
        void poll()
    }
    pollIfVisible()
    const timer = setInterval(pollIfVisible, POLL_INTERVAL_MS)
    document.addEventListener('visibilitychange', pollIfVisible)
    return () => {
      isActive = false
      clearInterval(timer)
      document.removeEventListener('visibilitychange', pollIfVisible)
    }
  }, [isConnected, roomId, hasEnded, reconnectToken, checksSeat, isPublic, request])

  return report
}
