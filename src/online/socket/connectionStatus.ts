export const CONNECTION_STATUS = {
  /** A first connection, or one that the page asked for, is opening. */
  connecting: 'connecting',
  connected: 'connected',
  /** A live connection closed and comes back by itself. */
  reconnecting: 'reconnecting',
  reconnected: 'reconnected',
  /** Nothing brings it back by itself. */
  connection_lost: 'connection_lost',
  /** The same, after the last attempt. */
  reconnect_failed: 'reconnect_failed',
} as const
export type CONNECTION_STATUS = (typeof CONNECTION_STATUS)[keyof typeof CONNECTION_STATUS]

export type ConnectionState = {
  readonly status: CONNECTION_STATUS
  /** ISO time of the last change. */
  readonly updatedAt: string
  /** Attempts to come back since the page opened; never starts anew. */
  readonly attemptCount: number
  readonly lastError?: string
}

export function initialConnectionStatus(): ConnectionState {
  return { status: 'connecting', updatedAt: new Date().toISOString(), attemptCount: 0 }
}

export function nextConnectionStatus(
  { attemptCount }: ConnectionState,
  status: CONNECTION_STATUS,
  lastError?: string,
): ConnectionState {
  return {
    status,
    updatedAt: new Date().toISOString(),
    attemptCount: attemptCount + (status === 'reconnecting' ? 1 : 0),
    ...(lastError !== undefined && { lastError }),
  }
}

export function isConnectionUp({ status }: ConnectionState): boolean {
  return status === 'connected' || status === 'reconnected'
}

export function isConnectionLost({ status }: ConnectionState): boolean {
  return status === 'connection_lost' || status === 'reconnect_failed'
}

/** How every page names the state of its line. */
export function connectionLabel(state: ConnectionState): { text: string; tone: 'connected' | 'neutral' | 'warn' } {
  if (isConnectionUp(state)) return { text: 'Connected', tone: 'connected' }
  if (state.status === 'connecting') return { text: 'Connecting…', tone: 'neutral' }
  if (state.status === 'reconnecting') return { text: 'Reconnecting…', tone: 'neutral' }
  return { text: 'Offline', tone: 'warn' }
}
