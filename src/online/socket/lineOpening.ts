/*
 * Opens the WebSocket of a `GameLine`, reacts to its events and reconnects after a drop. `connect`
 * loads the runtime configuration first if needed, then `open` attaches the handlers that update
 * the connection state. `handleClose` either gives up or sets a timer that calls `connect` again.
 * `recycle` sends a forced replacement down that same path, while `stop` ends it. Events count
 * only while `line.mounted` is true and their socket is still `line.socket`.
 */
import { heartbeatRequestId } from '../../engine/wire/requestIds'
import { recordWsDrop } from '../../shell/telemetry/clientQuality'
import { isConnectionLost, nextConnectionStatus } from './connectionStatus'
import { become, changeState, type GameLine } from './gameLine'
import { defaultGameSocketUrl } from './gameSocketUrl'
import { handleMessage, hearSomething, write } from './lineFrames'
import { fetchRuntimeSocketConfig, isSocketConfigSettled } from './runtimeSocketConfig'

const MAX_RECONNECT_ATTEMPTS = 3
const RECONNECT_DELAY_MS = 2000
const RECYCLE_CODE = 4000

export function connect(line: GameLine): void {
  if (!line.mounted || (line.socket && line.socket.readyState <= WebSocket.OPEN)) return
  if (line.state.connection.status !== 'reconnecting') become(line, 'connecting')
  if (line.url || isSocketConfigSettled()) open(line)
  else void fetchRuntimeSocketConfig().then(() => open(line))
}

/**
 * Repeats the checks of `connect`, because the page may have been left or another call may have
 * opened a socket while the configuration was loading.
 */
function open(line: GameLine): void {
  if (!line.mounted || (line.socket && line.socket.readyState <= WebSocket.OPEN)) return
  let opening: WebSocket
  try {
    opening = new WebSocket(line.url ?? defaultGameSocketUrl())
  } catch {
    become(line, 'connection_lost', 'Failed to create WebSocket')
    return
  }
  // The silence timer recycles whichever socket is current, so one left from the previous socket
  // would close the new one.
  hearSomething(line)
  line.clock.startAnew()
  line.socket = opening
  // Ignores events of sockets that have been replaced.
  const ifCurrent =
    <Event>(handle: (line: GameLine, event: Event) => void) =>
    (event: Event) => {
      if (line.mounted && line.socket === opening) handle(line, event)
    }
  opening.onopen = ifCurrent(handleOpen)
  opening.onmessage = ifCurrent(handleMessage)
  opening.onerror = ifCurrent(handleError)
  opening.onclose = ifCurrent(handleClose)
}

function handleOpen(line: GameLine): void {
  line.attempts = 0
  line.reportedDrops.clear()
  const { connection, openedCount } = line.state
  changeState(line, {
    connection: nextConnectionStatus(connection, connection.status === 'reconnecting' ? 'reconnected' : 'connected'),
    openedCount: openedCount + 1,
  })
  write(line, { type: 'PING', requestId: heartbeatRequestId('ping') })
}

/** Reports each reason once per disconnect, because a page may try to reconnect for minutes. */
function reportDrop({ reportedDrops }: GameLine, reason: string): void {
  if (reportedDrops.has(reason)) return
  reportedDrops.add(reason)
  recordWsDrop(reason)
}

function handleError(line: GameLine): void {
  reportDrop(line, 'ws_onerror')
  // While reconnecting, the `close` event that follows sets the state.
  if (line.state.connection.status !== 'reconnecting') become(line, 'connection_lost', 'WebSocket error')
}

function handleClose(line: GameLine): void {
  line.socket = null
  hearSomething(line)
  const { connection } = line.state
  if (connection.status === 'connecting' || isConnectionLost(connection)) {
    reportDrop(line, 'ws_close_before_connect')
    become(line, 'connection_lost')
  } else if (line.attempts < MAX_RECONNECT_ATTEMPTS) {
    // After a drop, the count goes 1, 2, 3 with 2 seconds before each attempt. If the third closes
    // without opening, the count is still 3 and the next branch gives up.
    line.attempts += 1
    become(line, 'reconnecting')
    line.reconnectTimer = setTimeout(() => connect(line), RECONNECT_DELAY_MS)
  } else {
    reportDrop(line, 'ws_reconnect_failed')
    become(line, 'reconnect_failed', 'Max reconnect attempts reached')
  }
}

/**
 * Replaces the socket without waiting for its `close` event, which browsers delay by up to a minute on a dead
 * connection.
 */
export function recycle(line: GameLine, reason: string): void {
  const old = line.socket
  if (!old) return
  line.attempts = 0
  // Cleared before closing, so that the late `close` event of the old socket is ignored and not
  // handled as a second drop.
  line.socket = null
  try {
    // `close` throws if the reason is longer than 123 bytes in UTF-8.
    old.close(RECYCLE_CODE, reason)
  } catch {
    old.close()
  }
  handleClose(line)
}

/** Closes the connection for good when the page is left. */
export function stop(line: GameLine): void {
  // Also stops an `open` that still waits for the configuration, which no timer could cancel.
  line.mounted = false
  clearTimeout(line.reconnectTimer)
  clearTimeout(line.silenceTimer)
  const old = line.socket
  line.socket = null
  old?.close()
}
