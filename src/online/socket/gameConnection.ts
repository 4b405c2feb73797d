import { heartbeatRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { recordWsDrop } from '../../shell/telemetry/clientQuality'
import {
  type CONNECTION_STATUS,
  type ConnectionState,
  initialConnectionStatus,
  isConnectionLost,
  nextConnectionStatus,
} from './connectionStatus'
import { defaultGameSocketUrl } from './gameSocketUrl'
import { isSocketConfigSettled, socketConfigAnswer } from './runtimeSocketConfig'
import { createSendThrottle } from './sendThrottle'
import { createServerClock } from './serverClock'
import { NO_NEWS, readFrame, type SocketFrame, type SocketNews, withFrame } from './socketNews'

const MAX_RECONNECT_ATTEMPTS = 3
const RECONNECT_DELAY_MS = 2000
const HEARTBEAT_MS = 25_000
/** A line that says nothing for so long after a heartbeat is dead, whatever the browser believes. */
const SILENCE_MS = 10_000
const LONG_HIDDEN_MS = 10_000
const RECYCLE_CODE = 4000

export type GameSocketOptions = {
  /** Another game server than the deployment's. */
  url?: string
  /** Connects as soon as the page stands, keeps the line alive and renews it after a sleep. */
  autoConnect?: boolean
}

export type GameConnectionState = SocketNews & {
  readonly connection: ConnectionState
  /** Counts the connections that opened: each is a stranger to the server until it has bound its seat. */
  readonly openedCount: number
}

type FrameListener = (frame: SocketFrame) => void

/** One page's line to the game server, without React. */
export type GameConnection = ReturnType<typeof createGameConnection>

export function createGameConnection({ url, autoConnect = false }: GameSocketOptions) {
  const connection = initialConnectionStatus()
  let state: GameConnectionState = {
    ...NO_NEWS,
    connection: autoConnect ? connection : nextConnectionStatus(connection, 'connection_lost'),
    openedCount: 0,
  }
  const onChange = new Set<() => void>()
  const onFrame = new Set<FrameListener>()
  const throttle = createSendThrottle()
  const clock = createServerClock()
  let mounted = false
  let socket: WebSocket | null = null
  let attempts = 0
  let reconnectTimer: ReturnType<typeof setTimeout> | undefined
  let silenceTimer: ReturnType<typeof setTimeout> | undefined
  /** When the line counts as dead, unless it says something before. */
  let silentUntilMs = Number.POSITIVE_INFINITY
  let hiddenAtMs: number | null = null
  /** Since the line was up. */
  const reportedDrops = new Set<string>()

  function set(change: Partial<GameConnectionState>) {
    state = { ...state, ...change }
    for (const listener of onChange) listener()
  }

  function become(status: CONNECTION_STATUS, lastError?: string) {
    set({ connection: nextConnectionStatus(state.connection, status, lastError) })
  }

  function hearSomething(): void {
    clearTimeout(silenceTimer)
    silentUntilMs = Number.POSITIVE_INFINITY
  }

  function connect(): void {
    if (!mounted || (socket && socket.readyState <= WebSocket.OPEN)) return
    if (state.connection.status !== 'reconnecting') become('connecting')
    if (url || isSocketConfigSettled()) open()
    else void socketConfigAnswer().then(open)
  }

  function open(): void {
    if (!mounted || (socket && socket.readyState <= WebSocket.OPEN)) return
    let opening: WebSocket
    try {
      opening = new WebSocket(url ?? defaultGameSocketUrl())
    } catch {
      become('connection_lost', 'Failed to create WebSocket')
      return
    }
    hearSomething()
    clock.startAnew()
    socket = opening
    // A connection that was given up may still report; only the present one counts.
    const ifCurrent =
      <Event>(handle: (event: Event) => void) =>
      (event: Event) => {
        if (mounted && socket === opening) handle(event)
      }
    opening.onopen = ifCurrent(handleOpen)
    opening.onmessage = ifCurrent(handleMessage)
    opening.onerror = ifCurrent(handleError)
    opening.onclose = ifCurrent(handleClose)
  }

  function handleOpen(): void {
    attempts = 0
    reportedDrops.clear()
    set({
      connection: nextConnectionStatus(
        state.connection,
        state.connection.status === 'reconnecting' ? 'reconnected' : 'connected',
      ),
      openedCount: state.openedCount + 1,
    })
    write({ type: 'PING', requestId: heartbeatRequestId('ping') })
  }

  function handleMessage({ data }: MessageEvent): void {
    hearSomething()
    let message: unknown
    try {
      message = clock.toLocal(JSON.parse(data))
    } catch {
      return
    }
    const frame = readFrame(message, state)
    for (const listener of [...onFrame]) {
      try {
        listener(frame)
      } catch (error) {
        // One reader's fault costs the others nothing, and is reported like any other.
        queueMicrotask(() => {
          throw error
        })
      }
    }
    set(withFrame(state, frame))
  }

  /** Trying again for minutes is no news to operators, and no reason to write to them every few seconds. */
  function reportDrop(reason: string): void {
    if (reportedDrops.has(reason)) return
    reportedDrops.add(reason)
    recordWsDrop(reason)
  }

  function handleError(): void {
    reportDrop('ws_onerror')
    // While it reconnects, the close that follows decides.
    if (state.connection.status !== 'reconnecting') become('connection_lost', 'WebSocket error')
  }

  function handleClose(): void {
    socket = null
    hearSomething()
    const { status } = state.connection
    if (status === 'connecting' || isConnectionLost(state.connection)) {
      reportDrop('ws_close_before_connect')
      become('connection_lost')
    } else if (attempts < MAX_RECONNECT_ATTEMPTS) {
      attempts += 1
      become('reconnecting')
      reconnectTimer = setTimeout(connect, RECONNECT_DELAY_MS)
    } else {
      reportDrop('ws_reconnect_failed')
      become('reconnect_failed', 'Max reconnect attempts reached')
    }
  }

  /** Browsers report the close of a dead line only after a minute, so the page doesn't wait for it. */
  function recycle(reason: string): void {
    const old = socket
    if (!old) return
    attempts = 0
    socket = null
    try {
      old.close(RECYCLE_CODE, reason)
    } catch {
      old.close()
    }
    handleClose()
  }

  function write(frame: RoomRequest): boolean {
    if (socket?.readyState !== WebSocket.OPEN) return false
    try {
      socket.send(JSON.stringify(frame))
      return true
    } catch {
      return false
    }
  }

  function send(frame: RoomRequest): boolean {
    if (socket?.readyState !== WebSocket.OPEN) return false
    return throttle.passes(frame.type) ? write(frame) : true
  }

  /** Asks the server for a sign of life; without one in time the line is renewed. */
  function checkLine(patienceMs = SILENCE_MS): void {
    if (socket?.readyState !== WebSocket.OPEN) return
    if (!write({ type: 'PING', requestId: heartbeatRequestId('hb') })) {
      recycle('no-heartbeat')
      return
    }
    // A question that is still open keeps its time, however often it is repeated.
    const dueMs = performance.now() + patienceMs
    if (dueMs >= silentUntilMs) return
    clearTimeout(silenceTimer)
    silentUntilMs = dueMs
    silenceTimer = setTimeout(() => recycle('no-answer'), patienceMs)
  }

  /** A line that was up is dead then, or dies unheard: what the player does meanwhile must not wait in it. */
  function loseNetwork(): void {
    recycle('offline')
  }

  /** Nothing is left to wait for. A line that opened meanwhile may be dead without knowing it. */
  function findNetwork(): void {
    clearTimeout(reconnectTimer)
    attempts = 0
    connect()
    checkLine()
  }

  function handleVisibility(): void {
    if (document.visibilityState === 'hidden') {
      hiddenAtMs = Date.now()
      return
    }
    const hiddenMs = hiddenAtMs === null ? 0 : Date.now() - hiddenAtMs
    hiddenAtMs = null
    if (hiddenMs >= LONG_HIDDEN_MS) recycle('resume-after-background')
    else checkLine()
  }

  return {
    state: () => state,
    subscribe(listener: () => void) {
      onChange.add(listener)
      return () => onChange.delete(listener)
    },
    /** Every frame in order, before the state knows of it. */
    onFrame(listener: FrameListener) {
      onFrame.add(listener)
      return () => {
        onFrame.delete(listener)
      }
    },
    /** Opens the line for as long as the page stands; the answer closes it. */
    start(): () => void {
      mounted = true
      attempts = 0
      if (!autoConnect) return stop
      connect()
      const heartbeat = setInterval(() => checkLine(), HEARTBEAT_MS)
      document.addEventListener('visibilitychange', handleVisibility)
      return () => {
        clearInterval(heartbeat)
        document.removeEventListener('visibilitychange', handleVisibility)
        stop()
      }
    },
    /** False when the line is down. True also for a frame that the throttle swallowed. */
    send,
    /** Waits for the throttle instead of being swallowed by it. */
    async sendInTurn(frame: RoomRequest): Promise<boolean> {
      for (let wait = throttle.msUntilFree(frame.type); wait > 0; wait = throttle.msUntilFree(frame.type))
        await new Promise((resolve) => setTimeout(resolve, wait))
      return send(frame)
    },
    retry(): void {
      if (!isConnectionLost(state.connection)) return
      attempts = 0
      connect()
    },
    checkLine,
    loseNetwork,
    findNetwork,
  }

  function stop(): void {
    mounted = false
    clearTimeout(reconnectTimer)
    clearTimeout(silenceTimer)
    const old = socket
    socket = null
    old?.close()
  }
}
