import type { IncomingMessage } from 'node:http'
import type { Caller } from '../openDatabase'
import { Refusal, type Request } from './exchange'
import { isOwnHost } from './ownHost'

/** Room for a photo and the form around it. */
export const LARGEST_FILE = 8 * 1024 * 1024
/** All that pages send besides files. */
export const LARGEST_TEXT = 512 * 1024

const tooLarge = () => new Refusal(413, 'Payload too large', 'The object exceeded the maximum allowed size')

function readBody(message: IncomingMessage, largest: number, keep: (bytes: number) => void): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = []
    let size = 0
    message.on('data', (chunk: Buffer) => {
      size += chunk.length
      // The rest is still read, because a browser hears an answer only after it has sent everything; up to a point.
      if (size <= largest) {
        chunks.push(chunk)
        keep(chunk.length)
      } else if (size > 8 * LARGEST_FILE) message.destroy()
    })
    message.on('end', () => (size > largest ? reject(tooLarge()) : resolve(Buffer.concat(chunks))))
    message.on('close', () => message.complete || reject(tooLarge()))
  })
}

export async function readRequest(
  message: IncomingMessage,
  about: {
    path: string
    caller: Caller
    networkAddress: string
    largest: number
    /** Hears of each piece that now lies in memory. */
    keep: (bytes: number) => void
  },
): Promise<Request> {
  const { path, caller, networkAddress } = about
  const body = await readBody(message, about.largest, about.keep)
  const header = (name: string) => {
    const value = message.headers[name]
    return Array.isArray(value) ? value.join(', ') : value
  }
  const host = header('host') ?? 'localhost'
  const protocol = header('x-forwarded-proto') === 'https' ? 'https' : 'http'
  return {
    method: message.method ?? 'GET',
    path,
    query: new URL(message.url ?? '/', 'http://local').searchParams,
    header,
    body,
    caller,
    origin: `${protocol}://${host}`,
    // It is made only when a link needs it: the system takes its time to tell this machine's names.
    get safeOrigin() {
      return isOwnHost(host) ? `${protocol}://${host}` : `http://localhost:${message.socket.localPort}`
    },
    networkAddress,
  }
}
