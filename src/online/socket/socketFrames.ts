import type { RoomRequest } from '../../engine/wire/roomRequests'
import { notifyListeners } from '../../shell/hooks/notifyListeners'
import { readFrame, withFrame } from './latestFrames'
import type { SocketState } from './socketState'

/**
 * Ends the timeout after which the connection counts as dead. Called for every frame, because each shows that it is alive.
 */
export function clearServerTimeout(state: SocketState): void {
  clearTimeout(state.timeoutTimer)
  state.timeoutAtMs = Number.POSITIVE_INFINITY
}

export function handleMessage(state: SocketState, { data }: MessageEvent): void {
  clearServerTimeout(state)
  let message: unknown
  try {
    message = state.clock.toLocal(JSON.parse(data))
  } catch {
    return
  }
  const frame = readFrame(message, state.store.read())
  notifyListeners(state.onFrame, frame)
  state.store.patch(withFrame(state.store.read(), frame))
}

export function write({ socket }: SocketState, frame: RoomRequest): boolean {
  if (socket?.readyState !== WebSocket.OPEN) return false
  try {
    socket.send(JSON.stringify(frame))
    return true
  } catch {
    return false
  }
}

/** Returns false if the connection is down. Returns true also for a frame that the throttle has discarded. */
export function send(state: SocketState, frame: RoomRequest): boolean {
  if (state.socket?.readyState !== WebSocket.OPEN) return false
  return state.throttle.passes(frame.type) ? write(state, frame) : true
}

/**
 * Sends the frame as soon as the throttle allows it, instead of discarding it. Returns false without sending it if
 * `isWanted` returns false by then.
 */
export async function sendQueued(state: SocketState, frame: RoomRequest, isWanted = () => true): Promise<boolean> {
  const { throttle } = state
  for (let wait = throttle.msUntilFree(frame.type); wait > 0; wait = throttle.msUntilFree(frame.type))
    await new Promise((resolve) => setTimeout(resolve, wait))
  return isWanted() && send(state, frame)
}
