/*
 * Turns one request of a game client into its reply. PING and GET_ICE_SERVERS are answered here,
 * and other types go to their entry in HANDLERS. Results, whether immediate or awaited, are sent
 * by `grant`, and errors become refusals in `fail`. To keep replies in order, a caller has to wait
 * for a returned promise before it passes on the next request.
 */
import type { Duplex } from 'node:stream'
import type { RoomRequestType } from '../../../src/engine/wire/roomRequests'
import type { ServerFrame } from '../../../src/engine/wire/serverFrames'
import { dropLink } from '../drops'
import type { Hall } from '../hall/hall'
import { Refusal, refusalFrame } from '../refusal'
import { type Answer, HANDLERS } from '../requests'
import type { Link } from '../room'
import type { GameSettings } from '../settings'
import { textFrame } from '../textFrame'

/** The client that sent the request, and the stream for the reply. */
type Asker = { hall: Hall; link: Link; stream: Duplex }

export type Request = { type: string; requestId: string; fields: unknown }

/** Returns a promise only if the reply has to wait for the backend. */
export function answerRequest(asker: Asker, { type, requestId, fields }: Request): Promise<void> | undefined {
  const { hall, link } = asker
  if (type === 'PING') {
    link.send({ type: 'PONG', requestId })
    return
  }
  if (type === 'GET_ICE_SERVERS') {
    link.send(iceServers(hall.house.settings, requestId))
    return
  }
  try {
    // Thrown inside the try, so that an unknown type is refused in the same way as a handler's own
    // refusal.
    if (!isHandled(type)) throw new Refusal('unknownRequest')
    const result = HANDLERS[type](hall, link, fields)
    // The promise is returned without await, so the catch below does not see its rejection.
    // `answerLater` has its own.
    if (result instanceof Promise) return answerLater(asker, result, type, requestId)
    grant(asker, requestId, result)
  } catch (error) {
    fail(link, type, requestId, error)
  }
}

async function answerLater(asker: Asker, result: Promise<Answer>, type: string, requestId: string): Promise<void> {
  const { link } = asker
  try {
    grant(asker, requestId, await result)
  } catch (error) {
    fail(link, type, requestId, error)
  }
  // The page disconnected while the backend was being called. Its player can return to the seat.
  if (!link.isOpen) dropLink(link)
}

function grant({ stream, link }: Asker, requestId: string, reply: Answer): void {
  sendTogether(stream)
  // The object stays open, because a string reply is finished JSON and is inserted without parsing
  // it again. Request "7" with the reply {"a":1} gives
  // {"type":"OK","requestId":"7","publicSnapshot":{"a":1}}.
  const start = `{"type":"OK","requestId":${JSON.stringify(requestId)}`
  if (typeof reply === 'string') link.sendFrame(textFrame(`${start},"publicSnapshot":${reply}}`))
  else link.send({ type: 'OK', requestId, ...reply })
}

/**
 * Only a `Refusal` tells the client its reason. Other errors are logged with their details, and
 * the client just gets `notAllowed`.
 */
function fail(link: Link, type: string, requestId: string, error: unknown): void {
  const isKnown = error instanceof Refusal
  if (!isKnown) console.error(`game server: ${type} failed in room ${link.held?.room.code}`, error)
  link.send(refusalFrame(requestId, isKnown ? error.reason : 'notAllowed'))
}

/** Sends the reply and the snapshots that follow it in a single write. */
function sendTogether(stream: Duplex): void {
  stream.cork()
  // Runs once the current code has finished, so whatever that code still writes is held back too.
  // Each cork needs its own uncork.
  process.nextTick(() => stream.uncork())
}

function isHandled(type: string): type is Exclude<RoomRequestType, 'PING' | 'GET_ICE_SERVERS'> {
  // Looks at own keys only, so a type such as "toString" does not find an inherited function.
  return Object.hasOwn(HANDLERS, type)
}

function iceServers({ iceServers }: GameSettings, requestId: string): ServerFrame {
  // `urls` may be one string or a list, and flatMap accepts both. The prefix "turn" below also
  // covers "turns:".
  const urls = iceServers.flatMap((server) => server.urls)
  return { type: 'ICE_SERVERS', requestId, iceServers, turnEnabled: urls.some((url) => url.startsWith('turn')) }
}
