import type { IncomingMessage } from 'node:http'
import type { Caller } from '../openDatabase'
import { HttpError, type Request } from './httpTypes'
import { isOwnHost } from './ownHost'

/** The limit for uploads: enough for a photo and the form that contains it. */
export const MAX_FILE_BYTES = 8 * 1024 * 1024
/** The limit for all other requests. */
export const MAX_TEXT_BYTES = 512 * 1024

const tooLargeError = () => new HttpError(413, 'Payload too large', 'The object exceeded the maximum allowed size')

function readBody(message: IncomingMessage, maxBytes: number, trackBytes: (bytes: number) => void): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = []
    let size = 0
    message.on('data', (chunk: Buffer) => {
      size += chunk.length
      // The rest of a request that is too large is received and ignored, because browsers read the error response only
      // after sending the whole request. Far larger requests are aborted.
      if (size <= maxBytes) {
        chunks.push(chunk)
        trackBytes(chunk.length)
      } else if (size > 8 * MAX_FILE_BYTES) message.destroy()
    })
    message.on('end', () => (size > maxBytes ? reject(tooLargeError()) : resolve(Buffer.concat(chunks))))
    message.on('close', () => message.complete || reject(tooLargeError()))
  })
}

export async function readRequest(
  message: IncomingMessage,
  options: {
    path: string
    caller: Caller
    ip: string
    maxBytes: number
    /** Called with the size of each chunk that is held in memory. */
    trackBytes: (bytes: number) => void
  },
): Promise<Request> {
  const { path, caller, ip } = options
  const body = await readBody(message, options.maxBytes, options.trackBytes)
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
    // A getter, because looking up the names of this machine is slow and few requests need them.
    get safeOrigin() {
      return isOwnHost(host) ? `${protocol}://${host}` : `http://localhost:${message.socket.localPort}`
    },
    ip,
  }
}
