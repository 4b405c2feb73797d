import type { RoomRequest } from '../../engine/wire/roomRequests'
import { changeState, type GameLine } from './gameLine'
import { readFrame, withFrame } from './socketNews'

/** Nothing is waited for any more. */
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
      // One reader's fault costs the others nothing, and is reported like any other.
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

/** False when the line is down. True also for a frame that the throttle swallowed. */
export function send(line: GameLine, frame: RoomRequest): boolean {
  if (line.socket?.readyState !== WebSocket.OPEN) return false
  return line.throttle.passes(frame.type) ? write(line, frame) : true
}

/** Waits for the throttle instead of being swallowed by it. */
export async function sendInTurn(line: GameLine, frame: RoomRequest): Promise<boolean> {
  const { throttle } = line
  for (let wait = throttle.msUntilFree(frame.type); wait > 0; wait = throttle.msUntilFree(frame.type))
    await new Promise((resolve) => setTimeout(resolve, wait))
  return send(line, frame)
}
