import type { Duplex } from 'node:stream'
import type { WebSocket } from 'ws'
import { sayFarewell } from '../../farewell'
import { dropLink } from '../drops'
import type { Link } from '../room'
import { textFrame } from '../textFrame'

const CLOSE = { wrongData: 1003, tooMuch: 1008, slow: 1013 }

const MOST_WAITING_BYTES = 1024 * 1024
/**
 * A page with more unsent data than this is treated as slow. The stream's own limit is smaller, so the stream emits
 * `drain` once the page has caught up.
 */
const BEHIND_BYTES = 64 * 1024

export type OpenLink = {
  link: Link
  /** Disconnects the player and ignores all further frames. */
  close(reason: keyof typeof CLOSE, words: string): void
}

export function openLink(socket: WebSocket, stream: Duplex, address: string): OpenLink {
  const link: Link = {
    address,
    get isOpen() {
      return socket.readyState === socket.OPEN
    },
    get isBehind() {
      return socket.bufferedAmount > BEHIND_BYTES
    },
    held: null,
    page: undefined,
    send: (frame) => link.sendFrame(textFrame(JSON.stringify(frame))),
    sendFrame(frame) {
      if (!link.isOpen) return
      if (socket.bufferedAmount > MOST_WAITING_BYTES) close('slow', 'too slow')
      else stream.write(frame)
    },
  }

  function close(reason: keyof typeof CLOSE, words: string): void {
    sayFarewell(socket, CLOSE[reason], words)
    socket.pause()
    // Closes the socket at once if the client has confirmed the close frame.
    stream.end()
    dropLink(link)
  }

  return { link, close }
}
