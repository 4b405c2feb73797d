import { answerWithin } from '../../shell/backend/answerWithin'
import { getBackendClient } from '../../shell/backend/backend'
import { createLobbyService } from '../backendRooms/lobbyService'
import { generateRoomCode } from '../backendRooms/roomRows'

const PATIENCE_MS = 5000

/**
 * A code for the next table. The backend keeps one for signed-in hosts; for guests, and while it doesn't answer, the
 * game server takes the host's word.
 */
export async function newTableCode(isSignedIn: boolean): Promise<string> {
  if (isSignedIn) {
    try {
      const room = await answerWithin(PATIENCE_MS, createLobbyService({ client: getBackendClient() }).createRoom())
      if (room.ok) return room.value.room_code
    } catch {
      // Friends who want to play on don't wait for the backend.
    }
  }
  return generateRoomCode(Math.random)
}
