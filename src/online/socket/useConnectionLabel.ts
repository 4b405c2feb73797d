import { useRef } from 'react'
import { type ConnectionState, connectionLabel, isConnectionLost, isConnectionUp } from './connectionStatus'

/**
 * Returns the connection label for pages that reconnect automatically. The label stays "Offline" during attempts that
 * fail within a fraction of a second.
 */
export function useConnectionLabel(connection: ConnectionState): ReturnType<typeof connectionLabel> {
  const lostState = useRef<ConnectionState | null>(null)
  if (isConnectionLost(connection)) lostState.current = connection
  else if (isConnectionUp(connection)) lostState.current = null
  return connectionLabel(lostState.current ?? connection)
}
