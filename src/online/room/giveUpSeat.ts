import { authStore } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { defaultGameSocketUrl } from '../socket/gameSocketUrl'
import type { GameSocket } from '../socket/useGameSocket'
import { clearLastPrivateRoom, type HeldSeat, readLastPrivateRoom } from './privateRoomSession'

const ANSWERED_WITHIN_MS = 2000
const FIRST_WAIT_MS = 2000
const LONGEST_WAIT_MS = 15_000
/** Nobody at the table waits any more after that. */
const GIVEN_UP_AFTER_MS = 10 * 60_000

const givenUp = new Set<string>()

/** The player has left this table for good while this page was open, and holds no seat there again. */
export const hasGivenUp = (roomId: string) => givenUp.has(roomId) && !readLastPrivateRoom(roomId)

/**
 * The player leaves a match, or its result, for good. The others read at once that a computer player goes on, and
 * nothing leads this device back to the seat.
 */
export async function giveUpSeat(socket: Pick<GameSocket, 'sendInTurn' | 'onFrame' | 'page'>, seat: HeldSeat) {
  const { roomId, playerId, reconnectToken } = seat
  givenUp.add(roomId)
  if (readLastPrivateRoom(roomId)) clearLastPrivateRoom()
  const leaving = { type: 'LEAVE_ROOM', requestId: newRequestId('leave'), roomId, playerId } as const
  const isHeard = hearAnswer(socket, leaving.requestId)
  if (!(await socket.sendInTurn(leaving)) || !(await isHeard)) {
    sayLater({ ...leaving, reconnectToken, page: socket.page })
  }
}

/** A line may be dead without knowing it. Nobody is kept at the table for that. */
function hearAnswer({ onFrame }: Pick<GameSocket, 'onFrame'>, requestId: string): Promise<boolean> {
  return new Promise((resolve) => {
    const end = (isHeard: boolean) => {
      clearTimeout(timer)
      stop()
      resolve(isHeard)
    }
    const timer = setTimeout(end, ANSWERED_WITHIN_MS, false)
    const stop = onFrame(({ reply }) => {
      if (reply?.requestId === requestId) end(true)
    })
  })
}

/** Leaving may have cost coins, and the page that shows them came before the table heard of it. */
async function readPurseAnew(): Promise<void> {
  const userId = authStore.getSnapshot().user?.id
  if (userId) (await import('../../economy/wallet/sharedWallets')).refreshSignedInWallet(userId)
}

/** The table's page is gone by then, and its line with it. Else the others would wait for somebody who has left. */
function sayLater(
  leaving: RoomRequest<'LEAVE_ROOM'>,
  waitMs = FIRST_WAIT_MS,
  untilMs = performance.now() + GIVEN_UP_AFTER_MS,
): void {
  setTimeout(() => {
    // Whoever has come back by the code before the table heard of it stays.
    if (!hasGivenUp(leaving.roomId)) return
    let isHeard = false
    const line = new WebSocket(defaultGameSocketUrl())
    line.onopen = () => line.send(JSON.stringify(leaving))
    line.onmessage = () => {
      isHeard = true
      line.close()
      void readPurseAnew()
    }
    line.onclose = () => {
      if (!isHeard && performance.now() < untilMs) sayLater(leaving, Math.min(waitMs * 1.5, LONGEST_WAIT_MS), untilMs)
    }
  }, waitMs)
}
