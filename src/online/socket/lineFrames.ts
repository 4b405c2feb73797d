import type { RoomRequest } from '../../engine/wire/roomRequests'
import { changeState, type GameLine } from './gameLine'
import { readFrame, withFrame } from './socketNews'

/**
 * Ends the timeout for dead connections. Called for every frame, because any frame shows that the connection is alive.
 */
export function hearSomething(line: GameLine): void {
  clearTimeout(line.silenceTimer)
  line.silentUntilMs = Number.POSITIVE_INFINITY
}

export function handleMessage(line: GameLine, { data }: MessageEvent): void {
  hearSomething(line)
  let message: unknown
  try {
    message = line.clock.toLocal(JSON.parse(data))
  } catch {
    return
  }
  const frame = readFrame(message, line.state)
  for (const listener of [...line.onFrame]) {
    try {
      listener(frame)
    } catch (error) {
      // An error in one listener must not stop the others. It is thrown later, so that error reporting still sees it.
      queueMicrotask(() => {
        throw error
      })
    }
  }
  changeState(line, withFrame(line.state, frame))
}

export function write({ socket }: GameLine, frame: RoomRequest): boolean {
  if (socket?.readyState !== WebSocket.OPEN) return false
  try {
    socket.send(JSON.stringify(frame))
    return true
  } catch {
    return false
  }
}

/** Returns false if the connection is down. Returns true also for a frame that the throttle has discarded. */
export function send(line: GameLine, frame: RoomRequest): boolean {
  if (line.socket?.readyState !== WebSocket.OPEN) return false
  return line.throttle.passes(frame.type) ? write(line, frame) : true
}

/** Sends the frame as soon as the throttle allows it, instead of discarding it. */
export async function sendInTurn(line: GameLine, frame: RoomRequest): Promise<boolean> {
  const { throttle } = line
  for (let wait = throttle.msUntilFree(frame.type); wait > 0; wait = throttle.msUntilFree(frame.type))
    await new Promise((resolve) => setTimeout(resolve, wait))
  return send(line, frame)
}
