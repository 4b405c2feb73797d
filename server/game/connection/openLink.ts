import type { Duplex } from 'node:stream'
import type { WebSocket } from 'ws'
import { sayFarewell } from '../../farewell'
import { dropLink } from '../drops'
import type { Link } from '../room'
import { textFrame } from '../textFrame'

const CLOSE = { wrongData: 1003, tooMuch: 1008, slow: 1013 }

const MOST_WAITING_BYTES = 1024 * 1024
/** The stream takes less before it says when it has room again. */
const BEHIND_BYTES = 64 * 1024

export type OpenLink = {
  link: Link
  /** The seat counts as dropped from now on, and nothing more is read, however much the other side still sends. */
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
    // Whoever heeds the close frame need not wait for the cut.
    stream.end()
    dropLink(link)
  }

  return { link, close }
}
