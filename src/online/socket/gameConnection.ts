import type { RoomRequest } from '../../engine/wire/roomRequests'
import { isConnectionLost } from './connectionStatus'
import { createGameLine, type FrameListener } from './gameLine'
import { send, sendInTurn } from './lineFrames'
import { connect, recycle, stop } from './lineOpening'
import { checkLine, keepPulse } from './linePulse'

export type GameSocketOptions = {
  /** The URL of another game server than the default one. */
  url?: string
  /** Connects when the page is mounted, sends heartbeats, and reconnects after the device was asleep. */
  autoConnect?: boolean
}

/** A page's connection to the game server, independent of React. */
export type GameConnection = ReturnType<typeof createGameConnection>

export function createGameConnection({ url, autoConnect = false }: GameSocketOptions) {
  const line = createGameLine(url, autoConnect)
  return {
    state: () => line.state,
    subscribe(listener: () => void) {
      line.onChange.add(listener)
      return () => line.onChange.delete(listener)
    },
    /** Subscribes to all frames, in order. Listeners run before the state is updated. */
    onFrame(listener: FrameListener) {
      line.onFrame.add(listener)
      return () => {
        line.onFrame.delete(listener)
      }
    },
    /** Opens the connection and returns the function that closes it. */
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
    /**
     * Called when the browser goes offline. The socket is replaced, because it may be dead without an event, and frames
     * would be queued in it.
     */
    loseNetwork: () => recycle(line, 'offline'),
    /**
     * Called when the browser is online again. Reconnects at once. A socket that was opened in the meantime is checked,
     * because it may be dead without an event.
     */
    findNetwork(): void {
      clearTimeout(line.reconnectTimer)
      line.attempts = 0
      connect(line)
      checkLine(line)
    },
  }
}
