import { createStore } from '../../shell/hooks/store'
import {
  type CONNECTION_STATUS,
  type ConnectionState,
  initialConnectionStatus,
  nextConnectionStatus,
} from './connectionStatus'
import { type LatestFrames, NO_FRAMES, type SocketFrame } from './latestFrames'
import { createSendThrottle } from './sendThrottle'
import { createServerClock } from './serverClock'

type GameConnectionState = LatestFrames & {
  readonly connection: ConnectionState
  /**
   * The number of connections that have been opened. The server does not know which seat a new one belongs to until the
   * page binds it.
   */
  readonly openedCount: number
}

export type FrameListener = (frame: SocketFrame) => void

/** The state of a page's connection to the game server. The modules in this folder read and change it. */
export type SocketState = ReturnType<typeof createSocketState>

export function createSocketState(url: string | undefined, isOpening: boolean) {
  const connection = initialConnectionStatus()
  const store = createStore<GameConnectionState>({
    ...NO_FRAMES,
    connection: isOpening ? connection : nextConnectionStatus(connection, 'connection_lost'),
    openedCount: 0,
  })
  return {
    url,
    store,
    onFrame: new Set<FrameListener>(),
    throttle: createSendThrottle(),
    clock: createServerClock(),
    /** True while the page is mounted. */
    mounted: false,
    /** True while the page does without a connection, because the player does not see it. */
    isPaused: false,
    socket: null as WebSocket | null,
    attempts: 0,
    reconnectTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    timeoutTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    /** The time at which the connection counts as dead unless the server sends a frame. */
    timeoutAtMs: Number.POSITIVE_INFINITY,
    /** The disconnects that have been reported to operators since the last successful connection. */
    reportedDrops: new Set<string>(),
  }
}

export function updateConnectionState({ store }: SocketState, status: CONNECTION_STATUS, lastError?: string): void {
  store.patch({ connection: nextConnectionStatus(store.read().connection, status, lastError) })
}
