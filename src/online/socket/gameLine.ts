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
  /** Counts the connections that opened: each is a stranger to the server until it has bound its seat. */
  readonly openedCount: number
}

export type FrameListener = (frame: SocketFrame) => void

/** All that one page's line to the game server has: each `line…` module beside this one works on it. */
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
    /** The page stands. */
    mounted: false,
    socket: null as WebSocket | null,
    attempts: 0,
    reconnectTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    silenceTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    /** When the line counts as dead, unless it says something before. */
    silentUntilMs: Number.POSITIVE_INFINITY,
    /** Drops that operators have heard of since the line was up. */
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
