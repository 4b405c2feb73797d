/*
 * Opens, reopens and closes one page's WebSocket, keeping all it remembers in the `SocketState`
 * that is passed around. `connect` checks that a socket may be opened and loads the runtime
 * settings if no URL is known, then `openSocket` creates the socket and binds its events. A close
 * event and `replaceSocket` both end in `handleClose`, which either schedules another `connect` or
 * settles on a lost state. `setPaused` and `stop` detach the socket before closing it, so its late
 * close event is ignored and starts no retry.
 */
import { heartbeatRequestId } from '../../engine/wire/requestIds'
import { PAGE_HIDDEN_CODE } from '../../engine/wire/serverFrames'
import { recordWsDrop } from '../../shell/telemetry/clientQuality'
import { isConnectionLost, nextConnectionStatus } from './connectionStatus'
import { defaultGameSocketUrl } from './gameSocketUrl'
import { fetchRuntimeSocketConfig, isSocketConfigLoaded } from './runtimeSocketConfig'
import { clearServerTimeout, handleMessage, write } from './socketFrames'
import { type SocketState, updateConnectionState } from './socketState'

/**
 * Closes that find `attempts` at 0, 1 and 2 each schedule a retry. The fourth close in a row finds
 * 3 and gives up.
 */
const MAX_RECONNECT_ATTEMPTS = 3
const RECONNECT_DELAY_MS = 2000
/**
 * Browsers let a page close a socket only with code 1000 or a code from 3000 to 4999.
 */
const RECYCLE_CODE = 4000

/**
 * A socket that is connecting (0) or open (1) blocks a new one, but one that is closing (2) or
 * closed (3) does not.
 */
const canOpen = ({ mounted, isPaused, socket }: SocketState): boolean =>
  mounted && !isPaused && !(socket && socket.readyState <= WebSocket.OPEN)

export function connect(state: SocketState): void {
  if (!canOpen(state)) return
  // A running reconnection must keep its status: `handleClose` does not retry from 'connecting',
  // and `handleOpen` would report 'connected' instead of 'reconnected'.
  if (state.store.read().connection.status !== 'reconnecting') updateConnectionState(state, 'connecting')
  if (state.url || isSocketConfigLoaded()) openSocket(state)
  else void fetchRuntimeSocketConfig().then(() => openSocket(state))
}

function openSocket(state: SocketState): void {
  // Checked again because the page may have been paused or left, or another socket opened, while
  // the settings were loading.
  if (!canOpen(state)) return
  let opening: WebSocket
  try {
    opening = new WebSocket(state.url ?? defaultGameSocketUrl())
  } catch {
    // A constructor that throws leaves no socket whose close event could report the failure.
    updateConnectionState(state, 'connection_lost', 'Failed to create WebSocket')
    return
  }
  clearServerTimeout(state)
  state.clock.reset()
  state.socket = opening
  // Ignores events of sockets that have been replaced.
  const ifCurrent =
    <Event>(handle: (socketState: SocketState, event: Event) => void) =>
    (event: Event) => {
      if (state.mounted && state.socket === opening) handle(state, event)
    }
  opening.onopen = ifCurrent(handleOpen)
  opening.onmessage = ifCurrent(handleMessage)
  opening.onerror = ifCurrent(handleError)
  opening.onclose = ifCurrent(handleClose)
}

function handleOpen(state: SocketState): void {
  // Only a successful opening gives back the full number of retries here, and lets each disconnect
  // reason be reported again.
  state.attempts = 0
  state.reportedDrops.clear()
  const { connection, openedCount } = state.store.read()
  state.store.patch({
    connection: nextConnectionStatus(connection, connection.status === 'reconnecting' ? 'reconnected' : 'connected'),
    openedCount: openedCount + 1,
  })
  write(state, { type: 'PING', requestId: heartbeatRequestId('ping') })
}

/** Reports each reason once per disconnect, because a page may try to reconnect for minutes. */
function reportDisconnect({ reportedDrops }: SocketState, reason: string): void {
  if (reportedDrops.has(reason)) return
  reportedDrops.add(reason)
  recordWsDrop(reason)
}

function handleError(state: SocketState): void {
  reportDisconnect(state, 'ws_onerror')
  // While reconnecting, the `close` event that follows sets the state.
  if (state.store.read().connection.status !== 'reconnecting')
    updateConnectionState(state, 'connection_lost', 'WebSocket error')
}

function handleClose(state: SocketState): void {
  state.socket = null
  clearServerTimeout(state)
  const { connection } = state.store.read()
  if (connection.status === 'connecting' || isConnectionLost(connection)) {
    reportDisconnect(state, 'ws_close_before_connect')
    updateConnectionState(state, 'connection_lost')
  } else if (state.attempts < MAX_RECONNECT_ATTEMPTS) {
    state.attempts += 1
    updateConnectionState(state, 'reconnecting')
    // `connect` repeats its checks when the timer fires, so a retry that has become unnecessary
    // does nothing.
    state.reconnectTimer = setTimeout(() => connect(state), RECONNECT_DELAY_MS)
  } else {
    reportDisconnect(state, 'ws_reconnect_failed')
    updateConnectionState(state, 'reconnect_failed', 'Max reconnect attempts reached')
  }
}

/**
 * Replaces the socket without waiting for its `close` event, which browsers delay by up to a minute on a dead
 * connection.
 */
export function replaceSocket(state: SocketState, reason: string): void {
  const oldSocket = state.socket
  if (!oldSocket) return
  state.attempts = 0
  // Detached before `close`, so that the old socket's own close event cannot count the same drop a
  // second time.
  state.socket = null
  try {
    // `close` throws if the reason is longer than 123 bytes in UTF-8. The plain call below still
    // closes the socket then.
    oldSocket.close(RECYCLE_CODE, reason)
  } catch {
    oldSocket.close()
  }
  handleClose(state)
}

function closeSocket(state: SocketState, code?: number): void {
  clearTimeout(state.reconnectTimer)
  clearServerTimeout(state)
  const oldSocket = state.socket
  state.socket = null
  oldSocket?.close(code)
}

/** Closes the connection while the player does not see the page, and reconnects afterwards. */
export function setPaused(state: SocketState, isPaused: boolean): void {
  if (isPaused === state.isPaused) return
  state.isPaused = isPaused
  if (isPaused) {
    closeSocket(state, PAGE_HIDDEN_CODE)
    // With this status, the `connect` after the pause counts as a reconnection and not as a first
    // attempt.
    updateConnectionState(state, 'reconnecting')
  } else connect(state)
}

/** Closes the connection for good when the page is left. */
export function stop(state: SocketState): void {
  // Set first, so that settings still being loaded cannot lead to a new socket.
  state.mounted = false
  closeSocket(state)
}
