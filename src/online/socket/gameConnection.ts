import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { isConnectionLost, isConnectionUp } from './connectionStatus'
import { pingServer, startHeartbeat } from './heartbeat'
import { type RequestOptions, request } from './request'
import { send, sendQueued } from './socketFrames'
import { connect, replaceSocket, setPaused, stop } from './socketOpening'
import { createSocketState, type FrameListener } from './socketState'

export type GameSocketOptions = {
  /** The URL of another game server than the default one. */
  url?: string
  /** Connects when the page is mounted, sends heartbeats, and reconnects after the device was asleep. */
  autoConnect?: boolean
}

/** A page's connection to the game server, independent of React. */
export type GameConnection = ReturnType<typeof createGameConnection>

export function createGameConnection({ url, autoConnect = false }: GameSocketOptions) {
  const state = createSocketState(url, autoConnect)
  return {
    /** Identifies the page to the server across several connections. */
    page: newRequestId('page'),
    state: state.store.read,
    isConnected: () => isConnectionUp(state.store.read().connection),
    subscribe: state.store.subscribe,
    /** Subscribes to all frames, in order. Listeners run before the state is updated. */
    onFrame(listener: FrameListener) {
      state.onFrame.add(listener)
      return () => {
        state.onFrame.delete(listener)
      }
    },
    /** Opens the connection and returns the function that closes it. */
    start(): () => void {
      state.mounted = true
      state.attempts = 0
      if (!autoConnect) return () => stop(state)
      connect(state)
      const stopHeartbeat = startHeartbeat(state)
      return () => {
        stopHeartbeat()
        stop(state)
      }
    },
    send: (frame: RoomRequest) => send(state, frame),
    sendQueued: (frame: RoomRequest) => sendQueued(state, frame),
    request: (frame: RoomRequest, options?: RequestOptions) => request(state, frame, options),
    retry(): void {
      if (!isConnectionLost(state.store.read().connection)) return
      state.attempts = 0
      connect(state)
    },
    setPaused: (isPaused: boolean) => setPaused(state, isPaused),
    pingServer: (timeoutMs?: number) => pingServer(state, timeoutMs),
    /**
     * Called when the browser goes offline. Replaces the socket, because the old one may still look open, and would
     * then queue all frames instead of sending them.
     */
    handleOffline: () => replaceSocket(state, 'offline'),
    /**
     * Called when the browser is online again. Reconnects at once. If a socket is already open, a ping checks whether
     * it works.
     */
    handleOnline(): void {
      clearTimeout(state.reconnectTimer)
      state.attempts = 0
      connect(state)
      pingServer(state)
    },
  }
}
