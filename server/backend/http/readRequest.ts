import type { IncomingMessage } from 'node:http'
import type { Caller } from '../openDatabase'
import { Refusal, type Request } from './exchange'

const LARGEST_BODY = 8 * 1024 * 1024

const tooLarge = () => new Refusal(413, 'Payload too large', 'The object exceeded the maximum allowed size')

function readBody(message: IncomingMessage): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = []
    let size = 0
    message.on('data', (chunk: Buffer) => {
      size += chunk.length
      // The rest is still read, because a browser hears an answer only after it has sent everything; up to a point.
      if (size <= LARGEST_BODY) chunks.push(chunk)
      else if (size > 8 * LARGEST_BODY) message.destroy()
    })
    message.on('end', () => (size > LARGEST_BODY ? reject(tooLarge()) : resolve(Buffer.concat(chunks))))
    message.on('close', () => message.complete || reject(tooLarge()))
  })
}

export async function readRequest(message: IncomingMessage, path: string, caller: Caller): Promise<Request> {
  const body = await readBody(message)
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
    networkAddress: message.socket.remoteAddress ?? '',
  }
}
