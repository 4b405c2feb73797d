import { authStore } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { defaultGameSocketUrl } from '../socket/gameSocketUrl'
import type { GameSocket } from '../socket/useGameSocket'
import { clearLastPrivateRoom, readLastPrivateRoom, type StoredSeat } from './privateRoomSession'

const LEAVE_REPLY_TIMEOUT_MS = 2000
const FIRST_RETRY_MS = 2000
const MAX_RETRY_MS = 15_000
/** The request to leave is not repeated after this time, because the server has freed the seat by then. */
const GIVE_UP_AFTER_MS = 10 * 60_000

const givenUpRooms = new Set<string>()

/** True if the player has left this table while this page was open and has not joined it again. */
export const hasGivenUp = (roomId: string) => givenUpRooms.has(roomId) && !readLastPrivateRoom(roomId)

/**
 * Leaves a table for good, during the match or after it. The other players see at once that a bot takes over, and the
 * device forgets the seat.
 */
export async function giveUpSeat(socket: Pick<GameSocket, 'sendQueued' | 'onFrame' | 'page'>, seat: StoredSeat) {
  const { roomId, playerId, reconnectToken } = seat
  givenUpRooms.add(roomId)
  if (readLastPrivateRoom(roomId)) clearLastPrivateRoom()
  const leaveRequest = { type: 'LEAVE_ROOM', requestId: newRequestId('leave'), roomId, playerId } as const
  const isConfirmed = waitForReply(socket, leaveRequest.requestId)
  if (!(await socket.sendQueued(leaveRequest)) || !(await isConfirmed)) {
    retryLeave({ ...leaveRequest, reconnectToken, page: socket.page })
  }
}

/**
 * Resolves to true when the server confirms the request. The timeout is short, because the connection may be dead
 * without the browser noticing it.
 */
function waitForReply({ onFrame }: Pick<GameSocket, 'onFrame'>, requestId: string): Promise<boolean> {
  return new Promise((resolve) => {
    const finish = (isConfirmed: boolean) => {
      clearTimeout(timer)
      stop()
      resolve(isConfirmed)
    }
    const timer = setTimeout(finish, LEAVE_REPLY_TIMEOUT_MS, false)
    const stop = onFrame(({ reply }) => {
      if (reply?.requestId === requestId) finish(true)
    })
  })
}

/** Reloads the wallet, because leaving may have cost coins. */
async function refreshWallet(): Promise<void> {
  const userId = authStore.getSnapshot().user?.id
  if (userId) (await import('../../economy/wallet/sharedWallets')).refreshSignedInWallet(userId)
}

/**
 * Repeats the request to leave over a new connection, because the table's page has closed its own. Otherwise the other
 * players would wait for a player who has left.
 */
function retryLeave(
  leaveRequest: RoomRequest<'LEAVE_ROOM'>,
  waitMs = FIRST_RETRY_MS,
  untilMs = performance.now() + GIVE_UP_AFTER_MS,
): void {
  setTimeout(() => {
    // The player may have joined the table again in the meantime.
    if (!hasGivenUp(leaveRequest.roomId)) return
    let isConfirmed = false
    const socket = new WebSocket(defaultGameSocketUrl())
    socket.onopen = () => socket.send(JSON.stringify(leaveRequest))
    socket.onmessage = () => {
      isConfirmed = true
      socket.close()
      void refreshWallet()
    }
    socket.onclose = () => {
      if (!isConfirmed && performance.now() < untilMs)
        retryLeave(leaveRequest, Math.min(waitMs * 1.5, MAX_RETRY_MS), untilMs)
    }
  }, waitMs)
}
