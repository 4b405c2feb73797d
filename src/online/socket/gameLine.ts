import {
  type CONNECTION_STATUS,
  type ConnectionState,
  initialConnectionStatus,
  nextConnectionStatus,
} from './connectionStatus'
import { createSendThrottle } from './sendThrottle'
import { createServerClock } from './serverClock'
import { NO_NEWS, type SocketFrame, type SocketNews } from './socketNews'

type GameConnectionState = SocketNews & {
  readonly connection: ConnectionState
  /**
   * The number of connections that have been opened. The server does not know which seat a new one belongs to until the
   * page binds it.
   */
  readonly openedCount: number
}

export type FrameListener = (frame: SocketFrame) => void

/** The state of a page's connection to the game server. The modules in this folder read and change it. */
export type GameLine = ReturnType<typeof createGameLine>

export function createGameLine(url: string | undefined, isOpening: boolean) {
  const connection = initialConnectionStatus()
  const state: GameConnectionState = {
    ...NO_NEWS,
    connection: isOpening ? connection : nextConnectionStatus(connection, 'connection_lost'),
    openedCount: 0,
  }
  return {
    url,
    state,
    onChange: new Set<() => void>(),
    onFrame: new Set<FrameListener>(),
    throttle: createSendThrottle(),
    clock: createServerClock(),
    /** True while the page is mounted. */
    mounted: false,
    socket: null as WebSocket | null,
    attempts: 0,
    reconnectTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    silenceTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    /** The time at which the connection counts as dead unless the server sends a frame. */
    silentUntilMs: Number.POSITIVE_INFINITY,
    /** The disconnects that have been reported to operators since the last successful connection. */
    reportedDrops: new Set<string>(),
  }
}

export function changeState(line: GameLine, change: Partial<GameConnectionState>): void {
  line.state = { ...line.state, ...change }
  for (const listener of line.onChange) listener()
}

export function become(line: GameLine, status: CONNECTION_STATUS, lastError?: string): void {
  changeState(line, { connection: nextConnectionStatus(line.state.connection, status, lastError) })
}
