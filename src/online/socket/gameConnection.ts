import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { SEAT_ELSEWHERE, SEAT_LOST } from '../../engine/wire/serverFrames'
import { readText, removeText, writeText } from '../../shell/storage/storage'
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

/** The time in which the next page has to take a connection that is handed over. */
const HANDOVER_MS = 1000

const PAGE_ID_KEY = 'velmora304:gamePage'
/**
 * Identifies the tab to the server across connections and reloads. After the player has lost the network, the server may
 * still consider the connection from before the reload as open, and must not mistake it for another page of the player.
 */
const pageId = readText(PAGE_ID_KEY, 'session') ?? newRequestId('page')
// The id is stored only while the page is being left. A duplicated tab gets a copy of the session storage, and is another
// page for the server.
const forgetPageId = () => removeText(PAGE_ID_KEY, 'session')
forgetPageId()
if (typeof window !== 'undefined') {
  window.addEventListener('pagehide', () => writeText(PAGE_ID_KEY, pageId, 'session'))
  // The browser can show a page again that was left.
  window.addEventListener('pageshow', forgetPageId)
}

let handedOver: GameConnection | null = null

/** Returns the connection with which the previous page has joined this room, if it was handed over. */
export const takeConnection = (roomId: string): GameConnection | null =>
  handedOver?.hasSeatAt(roomId) ? handedOver : null

export function createGameConnection({ url, autoConnect = false }: GameSocketOptions) {
  const state = createSocketState(url, autoConnect)
  /** The room in which the server has given a seat to this connection, and the number of that connection. */
  let seat: { roomId: string; openedCount: number } | null = null
  let isInUse = false

  // The seat can move to another page, or be lost, before the page that shows it has loaded.
  state.onFrame.add(({ reply }) => {
    if (reply?.requestId === SEAT_ELSEWHERE || reply?.requestId === SEAT_LOST) seat = null
  })

  function closeIfUnused(): void {
    if (isInUse) return
    if (handedOver === connection) handedOver = null
    stop(state)
  }

  const connection = {
    page: pageId,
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
      isInUse = true
      if (handedOver === connection) handedOver = null
      state.mounted = true
      state.attempts = 0
      if (!autoConnect) return () => stop(state)
      connect(state)
      const stopHeartbeat = startHeartbeat(state)
      return () => {
        stopHeartbeat()
        isInUse = false
        if (handedOver === connection) setTimeout(closeIfUnused, HANDOVER_MS)
        else closeIfUnused()
      }
    },
    /** Called when the server has given the player a seat over this connection. */
    rememberSeat(roomId: string): void {
      seat = { roomId, openedCount: state.store.read().openedCount }
    },
    hasSeatAt(roomId: string): boolean {
      const { connection: status, openedCount } = state.store.read()
      return seat?.roomId === roomId && seat.openedCount === openedCount && isConnectionUp(status)
    },
    /**
     * Leaves the connection open for the next page, which then shows the table at once. Opening another connection and
     * asking for the seat takes seconds in a slow network.
     */
    handOver(): void {
      handedOver = connection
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
  return connection
}
