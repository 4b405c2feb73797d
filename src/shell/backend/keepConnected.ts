import type { SupabaseClient } from '@supabase/supabase-js'

type Realtime = SupabaseClient['realtime']

const TIMES = {
  checkMs: 5000,
  /** Hosted backends disconnect pages that send nothing for a minute, and some proxies do so after 30 s. */
  heartbeatMs: 20_000,
  /** The connection counts as dead if the backend does not respond to a heartbeat within this time. */
  timeoutMs: 20_000,
  /** The same for the heartbeat that is sent when the player returns to the page. The device may have been asleep. */
  returnTimeoutMs: 4000,
}
const MAX_RECONNECT_PAUSE_MS = 60_000

/**
 * The client's own heartbeats are late in hidden tabs. They are only needed where workers are blocked, so their interval
 * is longer than `heartbeatMs`: the client replaces the connection if two heartbeats overlap.
 */
export const CLIENT_HEARTBEAT_MS = 50_000

const checkedClients = new WeakSet<Realtime>()

/**
 * Keeps the connection for live updates open while there are channels. The client alone does not do this in hidden tabs:
 * its heartbeats are late there, and a lost connection is opened again only when the player returns to the tab.
 */
export function keepConnected(realtime: Realtime, times = TIMES): void {
  if (checkedClients.has(realtime)) return
  checkedClients.add(realtime)
  let heartbeatAtMs = Number.NEGATIVE_INFINITY
  // The client is about to connect for the first time.
  let reconnectAtMs = performance.now() + times.timeoutMs
  let reconnectPauseMs = times.checkMs
  let timeoutMs = times.timeoutMs

  function check(): void {
    const now = performance.now()
    if (realtime.getChannels().length === 0) {
      stopEvents.abort()
      stopTimer()
      checkedClients.delete(realtime)
    } else if (realtime.isConnected()) {
      reconnectPauseMs = times.checkMs
      reconnectAtMs = now + reconnectPauseMs
      if (now - heartbeatAtMs < (realtime.pendingHeartbeatRef ? timeoutMs : times.heartbeatMs)) return
      heartbeatAtMs = now
      timeoutMs = times.timeoutMs
      // While the previous heartbeat is still without a response, this call replaces the connection.
      void realtime.sendHeartbeat()
    } else if (now >= reconnectAtMs) {
      reconnectPauseMs = Math.min(reconnectPauseMs * 2, MAX_RECONNECT_PAUSE_MS)
      reconnectAtMs = now + reconnectPauseMs
      // `connect` does nothing before the client has discarded the lost connection.
      void realtime.disconnect().then(() => realtime.connect())
    }
  }

  const stopTimer = startTimer(check, times.checkMs)
  const stopEvents = new AbortController()
  if (typeof window === 'undefined') return
  const { signal } = stopEvents
  // After the device was asleep, the connection may be dead although it looks open.
  const checkAfterSleep = () => {
    if (!realtime.pendingHeartbeatRef) heartbeatAtMs = Number.NEGATIVE_INFINITY
    check()
    timeoutMs = times.returnTimeoutMs
  }
  document.addEventListener('visibilitychange', checkAfterSleep, { signal })
  const reconnectNow = () => {
    if (realtime.isConnected()) {
      // The connection belongs to the former network. Some browsers do not notice that it is dead. A second heartbeat
      // without a response to the first one replaces it.
      if (!realtime.pendingHeartbeatRef) void realtime.sendHeartbeat()
      void realtime.sendHeartbeat()
    } else {
      reconnectAtMs = 0
      check()
    }
  }
  window.addEventListener('online', reconnectNow, { signal })
}

/**
 * Browsers run the timers of hidden pages late, up to once a minute, but those of workers on time. The worker starts when
 * the page is hidden for the first time, because most visits end before, and starting a worker delays the page on slow
 * phones.
 */
function startTimer(listener: () => void, intervalMs: number): () => void {
  const timer = setInterval(listener, intervalMs)
  if (typeof document === 'undefined') return () => clearInterval(timer)
  let worker: Worker | undefined
  const stopEvents = new AbortController()
  const startWorkerIfHidden = () => {
    if (!document.hidden) return
    stopEvents.abort()
    try {
      const script = new Blob([`setInterval(() => postMessage(0), ${intervalMs})`], { type: 'text/javascript' })
      worker = new Worker(URL.createObjectURL(script))
      worker.onmessage = listener
    } catch {
      // The browser blocks workers. The page's own timer continues.
    }
  }
  document.addEventListener('visibilitychange', startWorkerIfHidden, { signal: stopEvents.signal })
  startWorkerIfHidden()
  return () => {
    clearInterval(timer)
    stopEvents.abort()
    worker?.terminate()
  }
}
