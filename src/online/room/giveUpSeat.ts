import { authStore } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { defaultGameSocketUrl } from '../socket/gameSocketUrl'
import type { GameSocket } from '../socket/useGameSocket'
import { clearLastPrivateRoom, type HeldSeat, readLastPrivateRoom } from './privateRoomSession'

const ANSWERED_WITHIN_MS = 2000
const FIRST_WAIT_MS = 2000
const LONGEST_WAIT_MS = 15_000
/** The request to leave is not repeated after this time, because the server has freed the seat by then. */
const GIVEN_UP_AFTER_MS = 10 * 60_000

const givenUp = new Set<string>()

/** True if the player has left this table while this page was open and has not joined it again. */
export const hasGivenUp = (roomId: string) => givenUp.has(roomId) && !readLastPrivateRoom(roomId)

/**
 * Leaves a match, or its result, for good. The other players see at once that a bot takes over, and the device forgets
 * the seat.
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

/**
 * Resolves to true when the server confirms the request. The timeout is short, because the connection may be dead
 * without the browser noticing it.
 */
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

/** Reloads the wallet, because leaving may have cost coins. */
async function readPurseAnew(): Promise<void> {
  const userId = authStore.getSnapshot().user?.id
  if (userId) (await import('../../economy/wallet/sharedWallets')).refreshSignedInWallet(userId)
}

/**
 * Repeats the request over a new connection, because the table's page and its socket are gone. Otherwise the others
 * would wait for a player who has left.
 */
function sayLater(
  leaving: RoomRequest<'LEAVE_ROOM'>,
  waitMs = FIRST_WAIT_MS,
  untilMs = performance.now() + GIVEN_UP_AFTER_MS,
): void {
  setTimeout(() => {
    // The player may have joined the table again in the meantime.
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
