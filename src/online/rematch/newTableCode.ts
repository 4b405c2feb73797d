import { generateRoomCode } from '../../engine/wire/roomCode'
import { getBackendClient } from '../../shell/backend/backend'
import { withTimeout } from '../../shell/backend/withTimeout'
import { createLobbyService } from '../backendRooms/lobbyService'

const TIMEOUT_MS = 5000

/**
 * Returns the room code of the next table. The backend reserves one for signed-in hosts. For guests, or if the backend
 * does not respond, the page generates the code.
 */
export async function newTableCode(isSignedIn: boolean): Promise<string> {
  if (isSignedIn) {
    try {
      const room = await withTimeout(TIMEOUT_MS, createLobbyService({ client: getBackendClient() }).createRoom())
      if (room.ok) return room.value.room_code
    } catch {
      // If the backend fails, a generated code is used, so that the players do not have to wait.
    }
  }
  return generateRoomCode(Math.random)
}
