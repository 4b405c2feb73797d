import { authStore } from '../../accounts/session/authStore'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { requestOnce } from '../socket/requestOnce'
import type { GameSocket } from '../socket/useGameSocket'
import { clearLastPrivateRoom, readLastPrivateRoom, type StoredSeat } from './privateRoomSession'

/** The timeout is short, because the player waits for it, and the connection may be dead without the browser noticing. */
const LEAVE_TIMEOUT_MS = 2000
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
export async function giveUpSeat({ request, page }: Pick<GameSocket, 'request' | 'page'>, seat: StoredSeat) {
  const { roomId, playerId, reconnectToken } = seat
  givenUpRooms.add(roomId)
  if (readLastPrivateRoom(roomId)) clearLastPrivateRoom()
  const leaveRequest = { type: 'LEAVE_ROOM', requestId: newRequestId('leave'), roomId, playerId } as const
  const outcome = await request(leaveRequest, { timeoutMs: LEAVE_TIMEOUT_MS })
  if (outcome.kind !== 'ok') void retryLeave({ ...leaveRequest, reconnectToken, page })
}

/**
 * Repeats the request to leave until the server confirms it. Otherwise the other players would wait for a player who has
 * left.
 */
export async function retryLeave(leaveRequest: RoomRequest<'LEAVE_ROOM'>): Promise<void> {
  const untilMs = performance.now() + GIVE_UP_AFTER_MS
  for (let waitMs = FIRST_RETRY_MS; performance.now() < untilMs; waitMs = Math.min(waitMs * 1.5, MAX_RETRY_MS)) {
    await new Promise((resolve) => setTimeout(resolve, waitMs))
    // The player may have joined the table again in the meantime.
    if (readLastPrivateRoom(leaveRequest.roomId)) return
    if ((await requestOnce(leaveRequest)).kind !== 'ok') continue
    await refreshWallet()
    return
  }
}

/** Reloads the wallet, because leaving may have cost coins. */
async function refreshWallet(): Promise<void> {
  const userId = authStore.getSnapshot().user?.id
  if (userId) (await import('../../economy/wallet/sharedWallets')).refreshSignedInWallet(userId)
}
