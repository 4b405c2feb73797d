import type { RoomRequest } from '../../engine/wire/roomRequests'
import { isConnectionLost } from './connectionStatus'
import { createGameLine, type FrameListener } from './gameLine'
import { send, sendInTurn } from './lineFrames'
import { connect, recycle, stop } from './lineOpening'
import { checkLine, keepPulse } from './linePulse'

export type GameSocketOptions = {
  /** Another game server than the deployment's. */
  url?: string
  /** Connects as soon as the page stands, keeps the line alive and renews it after a sleep. */
  autoConnect?: boolean
}

/** One page's line to the game server, without React. */
export type GameConnection = ReturnType<typeof createGameConnection>

export function createGameConnection({ url, autoConnect = false }: GameSocketOptions) {
  const line = createGameLine(url, autoConnect)
  return {
    state: () => line.state,
    subscribe(listener: () => void) {
      line.onChange.add(listener)
      return () => line.onChange.delete(listener)
    },
    /** Every frame in order, before the state knows of it. */
    onFrame(listener: FrameListener) {
      line.onFrame.add(listener)
      return () => {
        line.onFrame.delete(listener)
      }
    },
    /** Opens the line for as long as the page stands; the answer closes it. */
    start(): () => void {
      line.mounted = true
      line.attempts = 0
      if (!autoConnect) return () => stop(line)
      connect(line)
      const endPulse = keepPulse(line)
      return () => {
        endPulse()
        stop(line)
      }
    },
    send: (frame: RoomRequest) => send(line, frame),
    sendInTurn: (frame: RoomRequest) => sendInTurn(line, frame),
    retry(): void {
      if (!isConnectionLost(line.state.connection)) return
      line.attempts = 0
      connect(line)
    },
    checkLine: (patienceMs?: number) => checkLine(line, patienceMs),
    /** A line that was up is dead then, or dies unheard: what the player does meanwhile must not wait in it. */
    loseNetwork: () => recycle(line, 'offline'),
    /** Nothing is left to wait for. A line that opened meanwhile may be dead without knowing it. */
    findNetwork(): void {
      clearTimeout(line.reconnectTimer)
      line.attempts = 0
      connect(line)
      checkLine(line)
    },
  }
}
