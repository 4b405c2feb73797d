import type { Duplex } from 'node:stream'
import type { RawData, WebSocket } from 'ws'
import type { RefusalReason } from '../../src/engine/wire/refusals'
import { LONGEST_ID, type RoomRequestType } from '../../src/engine/wire/roomRequests'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'
import { cutSoon, sayFarewell } from '../farewell'
import { type Allowance, createAllowance } from '../rateLimits'
import { dropLink } from './drops'
import { type Hall, takeEntry } from './hall/hall'
import { Refusal, refusalFrame } from './refusal'
import { type Answer, HANDLERS } from './requests'
import type { Link } from './room'
import type { GameSettings } from './settings'
import { textFrame } from './textFrame'

const CLOSE = { wrongData: 1003, tooMuch: 1008, slow: 1013 }

const LONGEST_FRAME = 4 * 1024
const MOST_WAITING_BYTES = 1024 * 1024
/** More than the stream takes before it says when it has room again. */
const BEHIND_BYTES = 64 * 1024
const BAD_FRAMES = { perSecond: 20 / 60, burst: 20 }
const REFUSED_FRAMES = { perSecond: 10, burst: 100 }
/** Pages answer a ping every few seconds and send none. Each costs little, but nothing slows down who sends millions. */
const CONTROL_FRAMES = { perSecond: 1, burst: 20 }

type Frame = { type: string; requestId: string; fields: unknown }

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

type RateName = 'general' | 'stateReads' | 'voice' | 'entry'
const RATE_OF: ReadonlyMap<string, RateName> = new Map([
  ['GET_PUBLIC_STATE', 'stateReads'],
  ['GET_PRIVATE_STATE', 'stateReads'],
  ['VOICE_SIGNAL', 'voice'],
  ['CREATE_ROOM', 'entry'],
  ['JOIN_ROOM', 'entry'],
])

/** Answers the frames of one connection in the order in which they come. */
export function serveConnection(socket: WebSocket, stream: Duplex, address: string, hall: Hall): Link {
  const { settings } = hall.house
  const limits = connectionLimits(settings, () => takeEntry(hall, address))
  let line: Promise<void> | null = null

  const link: Link = {
    address,
    get isOpen() {
      return socket.readyState === socket.OPEN
    },
    get isBehind() {
      return socket.bufferedAmount > BEHIND_BYTES
    },
    held: null,
    page: undefined,
    send: (frame) => link.sendFrame(textFrame(JSON.stringify(frame))),
    sendFrame(frame) {
      if (!link.isOpen) return
      if (socket.bufferedAmount > MOST_WAITING_BYTES) close('slow', 'too slow')
      else stream.write(frame)
    },
  }

  /** The seat counts as dropped from now on, and nothing more is read, however much the other side still sends. */
  function close(reason: keyof typeof CLOSE, words: string): void {
    sayFarewell(socket, CLOSE[reason], words)
    socket.pause()
    // Whoever heeds the close frame need not wait for the cut.
    stream.end()
    dropLink(link)
  }

  /** An answer and the states that follow it leave in one piece. */
  function sendTogether(): void {
    stream.cork()
    process.nextTick(() => stream.uncork())
  }

  function refuse(requestId: string, reason: RefusalReason): void {
    link.send(refusalFrame(requestId, reason))
  }

  function receive(data: RawData, isBinary: boolean): void {
    if (!link.isOpen) return
    if (isBinary) {
      close('wrongData', 'text only')
      return
    }
    const text = data.toString()
    const frame = parse(text)
    const { type, requestId, accessToken } = isRecord(frame) ? frame : {}
    if (typeof requestId !== 'string' || typeof type !== 'string' || !requestId || requestId.length > LONGEST_ID) {
      if (typeof requestId === 'string' && requestId) refuse(requestId, 'invalidRequest')
      if (!limits.takeBadFrame()) close('tooMuch', 'unreadable frames')
    } else if (!limits.take(type, accessToken !== undefined)) {
      refuse(requestId, 'rateLimited')
      if (!limits.takeRefusal()) close('tooMuch', 'too many requests')
    } else if (type !== 'VOICE_SIGNAL' && Buffer.byteLength(text) > LONGEST_FRAME) {
      refuse(requestId, 'frameTooLarge')
    } else {
      enqueue({ type, requestId, fields: frame })
    }
  }

  /** Most requests are answered at once; those that come while one waits for the backend wait behind it. */
  function enqueue(frame: Frame): void {
    const work = line ? line.then(() => answer(frame)) : answer(frame)
    if (!work) return
    const mine = work.finally(() => {
      if (line === mine) line = null
    })
    line = mine
  }

  function answer({ type, requestId, fields }: Frame): Promise<void> | undefined {
    if (type === 'PING') {
      link.send({ type: 'PONG', requestId })
      return
    }
    if (type === 'GET_ICE_SERVERS') {
      link.send(iceServers(settings, requestId))
      return
    }
    try {
      if (!isHandled(type)) throw new Refusal('unknownRequest')
      const result = HANDLERS[type](hall, link, fields)
      if (result instanceof Promise) return answerLater(result, type, requestId)
      grant(requestId, result)
    } catch (error) {
      fail(type, requestId, error)
    }
  }

  async function answerLater(result: Promise<Answer>, type: string, requestId: string): Promise<void> {
    try {
      grant(requestId, await result)
    } catch (error) {
      fail(type, requestId, error)
    }
    // Whoever left while the backend was asked has a seat to come back to.
    if (!link.isOpen) dropLink(link)
  }

  function grant(requestId: string, reply: Answer): void {
    sendTogether()
    const start = `{"type":"OK","requestId":${JSON.stringify(requestId)}`
    if (typeof reply === 'string') link.sendFrame(textFrame(`${start},"publicSnapshot":${reply}}`))
    else link.send({ type: 'OK', requestId, ...reply })
  }

  function fail(type: string, requestId: string, error: unknown): void {
    const isKnown = error instanceof Refusal
    if (!isKnown) console.error(`game server: ${type} failed in room ${link.held?.room.code}`, error)
    refuse(requestId, isKnown ? error.reason : 'notAllowed')
  }

  function countControlFrame(): void {
    if (link.isOpen && !limits.takeControlFrame()) close('tooMuch', 'too many pings')
  }

  socket.on('message', receive)
  socket.on('ping', countControlFrame)
  socket.on('pong', countControlFrame)
  // The page gets the table as it is by now.
  stream.on('drain', () => link.held?.room.changed())
  socket.on('close', () => dropLink(link))
  // A frame that broke the protocol: the close that follows says all there is to know.
  socket.on('error', () => cutSoon(socket))
  return link
}

function isHandled(type: string): type is Exclude<RoomRequestType, 'PING' | 'GET_ICE_SERVERS'> {
  return Object.hasOwn(HANDLERS, type)
}

function iceServers({ iceServers }: GameSettings, requestId: string): ServerFrame {
  const urls = iceServers.flatMap((server) => server.urls)
  return { type: 'ICE_SERVERS', requestId, iceServers, turnEnabled: urls.some((url) => url.startsWith('turn')) }
}

function connectionLimits({ rates, clockScale }: GameSettings, takeEntryOfAddress: () => boolean) {
  const allowances: Record<RateName, Allowance> = {
    general: createAllowance(rates.general),
    stateReads: createAllowance(rates.stateReads),
    voice: createAllowance(rates.voice),
    entry: createAllowance(rates.entry),
  }
  const bad = createAllowance(BAD_FRAMES)
  const refused = createAllowance(REFUSED_FRAMES)
  const control = createAllowance(CONTROL_FRAMES)
  const now = () => Date.now() / clockScale
  return {
    /** For an account the backend has to be asked, whatever else is wanted. */
    take(type: string, namesAccount: boolean): boolean {
      const rate = namesAccount ? 'entry' : (RATE_OF.get(type) ?? 'general')
      return allowances[rate].take(now()) && (rate !== 'entry' || takeEntryOfAddress())
    },
    takeBadFrame: () => bad.take(now()),
    takeRefusal: () => refused.take(now()),
    takeControlFrame: () => control.take(now()),
  }
}
