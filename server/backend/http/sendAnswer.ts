/*
 * Answers HTTP requests and counts the memory that each one holds. The answer function gets a
 * callback for reporting bytes, and its failures become an answer that takes the same way out.
 * Streams are piped straight to the response, while other bodies are counted first and then
 * written through a postbox shared by all requests.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { AnswerOf } from './answerRequest'
import { createPostbox } from './createPostbox'
import { createMemoryShares } from './memoryShares'
import { refusalAnswer } from './refusalAnswer'

const MEGABYTE = 1024 * 1024
/** Enough for several photos at a time for one household. */
const MEMORY = { perAddress: 32 * MEGABYTE, total: 128 * MEGABYTE }
/** Files are streamed in chunks of this size. */
const PIECE_OF_FILE = 64 * 1024

/** Sends the response to each request. Clients that receive too slowly are disconnected. */
export function createAnswerSender(answerOf: AnswerOf, addressOf: (message: IncomingMessage) => string) {
  const post = createPostbox()
  const share = createMemoryShares(MEMORY)
  return (message: IncomingMessage, response: ServerResponse): void => {
    const { socket } = message
    const address = addressOf(message)
    let kept = 0
    const keep = (bytes: number) => {
      kept += bytes
      share(socket, address, bytes)
    }
    // Gives back all that was counted so far, whether the response was completed or the connection
    // was lost.
    response.once('close', () => keep(-kept))
    answerOf(message, address, keep)
      .catch(refusalAnswer)
      .then(({ status, headers, body }) => {
        const all = { 'cache-control': 'no-store', ...headers }
        if (body instanceof Readable) {
          keep(PIECE_OF_FILE)
          // The status may already be sent when a stream fails, so only a broken connection can
          // still tell the client.
          pipeline(body, response.writeHead(status, all)).catch(() => response.destroy())
          return
        }
        // Counts bytes, not characters: "é" has length 1 but takes 2 bytes.
        const length = body === undefined ? 0 : Buffer.byteLength(body)
        const about = body === undefined ? all : { ...all, 'content-length': length }
        keep(length)
        post(() => response.writeHead(status, about).end(body))
      })
  }
}
