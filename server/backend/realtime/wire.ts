/*
 * Converts messages to and from JSON arrays of five elements, whose order `encode` and `decode`
 * must share. Unreadable input gives `undefined` instead of an exception.
 */
import type { RawData } from 'ws'

export type Message = { joinRef: string | null; ref: string | null; topic: string; event: string; payload: unknown }

export const encode = ({ joinRef, ref, topic, event, payload }: Message) =>
  JSON.stringify([joinRef, ref, topic, event, payload])

/** Decodes a message of the client library. Binary messages are ignored, because players may not send broadcasts. */
export function decode(data: RawData, isBinary: boolean): Message | undefined {
  if (isBinary) return undefined
  // `ws` can deliver a Buffer, an ArrayBuffer or a list of fragments. Joining the bytes before
  // decoding keeps characters intact that are split between fragments.
  const bytes = Buffer.isBuffer(data) ? data : Buffer.concat(Array.isArray(data) ? data : [Buffer.from(data)])
  try {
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
