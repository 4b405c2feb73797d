import type { RawData } from 'ws'

export type Message = { joinRef: string | null; ref: string | null; topic: string; event: string; payload: unknown }

export const encode = ({ joinRef, ref, topic, event, payload }: Message) =>
  JSON.stringify([joinRef, ref, topic, event, payload])

/** Decodes a message of the client library: either a JSON array, or a broadcast in the library's binary format. */
export function decode(data: RawData, isBinary: boolean): Message | undefined {
  const bytes = Buffer.isBuffer(data) ? data : Buffer.concat(Array.isArray(data) ? data : [Buffer.from(data)])
  try {
    if (isBinary) return decodeBroadcast(bytes)
    const parts: unknown = JSON.parse(bytes.toString('utf8'))
    if (!Array.isArray(parts)) return undefined
    const [joinRef, ref, topic, event, payload] = parts
    if (typeof topic !== 'string' || typeof event !== 'string') return undefined
    return { joinRef: textOrNull(joinRef), ref: textOrNull(ref), topic, event, payload }
  } catch {
    return undefined
  }
}

const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null)

const BROADCAST_PUSH = 3
const JSON_CONTENT = 1

/**
 * A message begins with one byte each for its kind, five lengths and its encoding. Five texts of these lengths and the
 * payload follow.
 */
function decodeBroadcast(bytes: Buffer): Message | undefined {
  const [kind, joinRefSize = 0, refSize = 0, topicSize = 0, eventSize = 0, metaSize = 0, encoding] = bytes
  if (kind !== BROADCAST_PUSH || encoding !== JSON_CONTENT) return undefined
  let position = 7
  const take = (size: number) => {
    position += size
    return bytes.toString('utf8', position - size, position)
  }
  const joinRef = take(joinRefSize)
  const ref = take(refSize)
  const topic = take(topicSize)
  const event = take(eventSize)
  take(metaSize)
  const payload: unknown = JSON.parse(bytes.toString('utf8', position))
  return { joinRef, ref, topic, event: 'broadcast', payload: { type: 'broadcast', event, payload } }
}
