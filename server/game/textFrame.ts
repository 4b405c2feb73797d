/** The first byte of a WebSocket frame that contains a complete text message. */
const FULL_TEXT_FRAME = 0x81

/**
 * Encodes a message as a WebSocket frame, including its header. The frame is created once for all players of a table
 * and sent with a single write, because most of the server's CPU time is spent on writes.
 */
export function textFrame(text: string): Buffer {
  const length = Buffer.byteLength(text)
  const headerLength = length < 126 ? 2 : length < 2 ** 16 ? 4 : 10
  const frame = Buffer.allocUnsafe(headerLength + length)
  frame[0] = FULL_TEXT_FRAME
  if (headerLength === 2) {
    frame[1] = length
  } else if (headerLength === 4) {
    frame[1] = 126
    frame.writeUInt16BE(length, 2)
  } else {
    frame[1] = 127
    frame.writeBigUInt64BE(BigInt(length), 2)
  }
  frame.write(text, headerLength)
  return frame
}
