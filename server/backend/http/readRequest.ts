import type { IncomingMessage } from 'node:http'
import type { Caller } from '../openDatabase'
import { Refusal, type Request } from './exchange'

const LARGEST_BODY = 8 * 1024 * 1024

export async function readRequest(message: IncomingMessage, path: string, caller: Caller): Promise<Request> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of message) {
    size += chunk.length
    if (size <= LARGEST_BODY) chunks.push(chunk)
    // Up to here the rest is still read, because a browser hears an answer only after it has sent everything.
    if (size > 8 * LARGEST_BODY) break
  }
  if (size > LARGEST_BODY) throw new Refusal(413, 'Payload too large', 'The object exceeded the maximum allowed size')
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
    body: Buffer.concat(chunks),
    caller,
    origin: `${protocol}://${host}`,
    networkAddress: message.socket.remoteAddress ?? '',
  }
}
