/** How hosted backends treat live channels. Tests shorten the times. */
export const REALTIME_SETTINGS = {
  /** A refused request to join is answered only after this time. */
  refusalDelayMs: 5000,
  /** Row changes are delivered only from this time after the channel was joined. */
  rowChangesDelayMs: 2000,
  /** Connections of pages that have not sent anything for this time are closed. Pages send a message every 25 s. */
  idleTimeoutMs: 60_000,
  /** How often a page may update its player's online status on a channel. After more updates, the channel is closed. */
  presenceUpdates: { count: 5, withinMs: 30_000 },
  /** Changes of the online status are sent to the other pages after this time, all in one message. */
  presenceDelayMs: 1000,
  /**
   * Requests per IP address that cost a query or a message to all players: joining a private channel, and updating the
   * online status. Enough for a large event at which all players reconnect at once. Only the local backend has this
   * limit.
   */
  costlyRequests: { perSecond: 30, burst: 600 },
}

export type RealtimeSettings = typeof REALTIME_SETTINGS
