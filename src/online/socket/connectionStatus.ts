export const CONNECTION_STATUS = {
  /** Opening the first connection, or a new one after `connection_lost` or `reconnect_failed`. */
  connecting: 'connecting',
  connected: 'connected',
  /** The connection was lost and is being reopened automatically. */
  reconnecting: 'reconnecting',
  reconnected: 'reconnected',
  /** The connection was lost and is not reopened automatically. */
  connection_lost: 'connection_lost',
  /** All attempts to reconnect have failed. */
  reconnect_failed: 'reconnect_failed',
} as const
export type CONNECTION_STATUS = (typeof CONNECTION_STATUS)[keyof typeof CONNECTION_STATUS]

export type ConnectionState = {
  readonly status: CONNECTION_STATUS
  /** ISO time of the last change. */
  readonly updatedAt: string
  /** The number of attempts to reconnect since the page opened. Never reset. */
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

/** Returns the label of a connection state. All pages use the same labels. */
export function connectionLabel(state: ConnectionState): { text: string; tone: 'connected' | 'neutral' | 'warn' } {
  if (isConnectionUp(state)) return { text: 'Connected', tone: 'connected' }
  if (state.status === 'connecting') return { text: 'Connecting…', tone: 'neutral' }
  if (state.status === 'reconnecting') return { text: 'Reconnecting…', tone: 'neutral' }
  return { text: 'Offline', tone: 'warn' }
}
