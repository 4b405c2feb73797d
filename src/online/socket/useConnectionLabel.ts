import { useRef } from 'react'
import { type ConnectionState, connectionLabel, isConnectionLost, isConnectionUp } from './connectionStatus'

/** The label on pages that go on by themselves: it stays "Offline" through attempts that fail within a blink. */
export function useConnectionLabel(connection: ConnectionState): ReturnType<typeof connectionLabel> {
  const lost = useRef<ConnectionState | null>(null)
  if (isConnectionLost(connection)) lost.current = connection
  else if (isConnectionUp(connection)) lost.current = null
  return connectionLabel(lost.current ?? connection)
}
