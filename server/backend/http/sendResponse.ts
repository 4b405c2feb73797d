import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { createBatchSender } from './batchSender'
import { errorResponse } from './errorResponse'
import type { RequestHandler } from './handleRequest'
import { createMemoryQuota } from './memoryQuota'

const MEGABYTE = 1024 * 1024
/**
 * Memory for unfinished requests and responses. The limit per IP address is enough for a household that loads several
 * photos at a time.
 */
const MEMORY_LIMITS = { perIp: 32 * MEGABYTE, total: 128 * MEGABYTE }
/** Files are streamed in chunks of this size. */
const FILE_CHUNK_BYTES = 64 * 1024

/** Sends the response to each request. Clients that receive too slowly are disconnected. */
export function createResponder(handleRequest: RequestHandler, ipOf: (message: IncomingMessage) => string) {
  const sendInBatch = createBatchSender()
  const trackMemory = createMemoryQuota(MEMORY_LIMITS)
  return (message: IncomingMessage, response: ServerResponse): void => {
    const { socket } = message
    const ip = ipOf(message)
    let bytesInMemory = 0
    const trackBytes = (bytes: number) => {
      bytesInMemory += bytes
      trackMemory(socket, ip, bytes)
    }
    response.once('close', () => trackBytes(-bytesInMemory))
    handleRequest(message, ip, trackBytes)
      .catch(errorResponse)
      .then(({ status, headers, body }) => {
        const commonHeaders = { 'cache-control': 'no-store', ...headers }
        if (body instanceof Readable) {
          trackBytes(FILE_CHUNK_BYTES)
          pipeline(body, response.writeHead(status, commonHeaders)).catch(() => response.destroy())
          return
        }
        const length = body === undefined ? 0 : Buffer.byteLength(body)
        const allHeaders = body === undefined ? commonHeaders : { ...commonHeaders, 'content-length': length }
        trackBytes(length)
        sendInBatch(() => response.writeHead(status, allHeaders).end(body))
      })
  }
}
