import { WebSocket } from 'ws'
import { firstAskerAfter, type SeatId, teamIdOfSeat } from '../../../src/engine/rules/seats'
import { newCommandId, newRequestId } from '../../../src/engine/wire/requestIds'
import type { GameCommandType, RoomRequestFields, RoomRequestType } from '../../../src/engine/wire/roomRequests'
import type { RoomCard, RoomPrivateSnapshot, RoomPublicSnapshot } from '../../../src/engine/wire/roomSnapshots'
import {
  type RoomReply,
  readPrivateSnapshot,
  readPublicSnapshot,
  readReply,
} from '../../../src/engine/wire/serverFrames'

/** A client without a user interface. It uses a real WebSocket and can play a whole match. */
export class ScriptedPlayer {
  readonly socket: WebSocket
  readonly name: string
  roomId = ''
  seat: SeatId = 'P1'
  token = ''
  /** The guest id of the player's device. */
  guestId?: string
  table: RoomPublicSnapshot | null = null
  own: RoomPrivateSnapshot | null = null
  /** Called with every frame. */
  onFrame: (frame: unknown, text: string) => void = () => {}
  /** The delay before each move. */
  moveDelayMs = 0
  closeCode: number | null = null
  private readonly waiting = new Map<string, (reply: RoomReply) => void>()
  private readonly listeners = new Set<() => void>()
  private isPlaying = false
  private lastMove = ''
  private seenHand = 0

  private constructor(socket: WebSocket, name: string) {
    this.socket = socket
    this.name = name
    socket.on('message', (data) => this.receive(data.toString()))
    socket.on('close', (code) => {
      this.closeCode = code
      for (const [requestId, result] of this.waiting) result({ type: 'ERROR', requestId, error: `closed ${code}` })
      this.notify()
    })
  }

  static async connect(
    port: number,
    name = 'Guest',
    options: { origin?: string; headers?: Record<string, string> } = {},
  ): Promise<ScriptedPlayer> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/ws`, options)
    const player = new ScriptedPlayer(socket, name)
    await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject))
    return player
  }

  private receive(text: string): void {
    const frame: unknown = JSON.parse(text)
    this.onFrame(frame, text)
    this.table = readPublicSnapshot(frame) ?? this.table
    this.own = readPrivateSnapshot(frame) ?? this.own
    const reply = readReply(frame)
    if (reply) {
      this.waiting.get(reply.requestId)?.(reply)
      this.waiting.delete(reply.requestId)
    }
    this.notify()
  }

  private notify(): void {
    for (const listener of this.listeners) listener()
    if (this.isPlaying) void this.move()
  }

  ask<Type extends RoomRequestType>(
    type: Type,
    fields: Omit<RoomRequestFields<Type>, 'requestId'>,
  ): Promise<RoomReply> {
    return this.askRaw({ type, ...fields })
  }

  askRaw(fields: Record<string, unknown>): Promise<RoomReply> {
    const requestId = newRequestId('test')
    return new Promise((resolve) => {
      this.waiting.set(requestId, resolve)
      this.socket.send(JSON.stringify({ requestId, ...fields }))
    })
  }

  /** Returns the error message of a request, or "OK". */
  async errorOrOk(reply: Promise<RoomReply>): Promise<string> {
    const { type, error } = await reply
    return type === 'OK' ? 'OK' : (error ?? '')
  }

  /** The fields with which requests identify the seat. */
  get seatFields() {
    return { roomId: this.roomId, playerId: this.seat }
  }

  keep(reply: RoomReply): RoomReply {
    if (reply.type === 'ERROR') throw new Error(reply.error)
    this.roomId = reply.roomId ?? this.roomId
    this.seat = reply.playerId ?? this.seat
    this.token = reply.reconnectToken ?? this.token
    return reply
  }

  async create(code: string, accessToken?: string): Promise<RoomReply> {
    const identity = { displayName: this.name, accessToken, guestId: this.guestId }
    return this.keep(await this.ask('CREATE_ROOM', { roomId: code, playerId: 'P1', ...identity }))
  }

  async join(code: string, accessToken?: string, playerId?: SeatId): Promise<RoomReply> {
    const identity = { displayName: this.name, accessToken, guestId: this.guestId }
    return this.keep(await this.ask('JOIN_ROOM', { roomId: code, playerId, ...identity }))
  }

  async rebind(
    from: ScriptedPlayer,
    options: { page?: string; returns?: boolean; accessToken?: string; displayName?: string; guestId?: string } = {},
  ): Promise<RoomReply> {
    const { seatFields, token, name } = from
    return this.keep(
      await this.ask('JOIN_ROOM', { ...seatFields, displayName: name, reconnectToken: token, ...options }),
    )
  }

  async until(condition: (table: RoomPublicSnapshot) => unknown, what = 'the table'): Promise<RoomPublicSnapshot> {
    const isConditionMet = () => this.table && condition(this.table)
    if (!isConditionMet()) {
      await new Promise<void>((resolve, reject) => {
        const timeout = setTimeout(() => {
          this.listeners.delete(checkCondition)
          reject(new Error(`${this.name} waited in vain for ${what}: ${JSON.stringify(this.table)}`))
        }, 18_000)
        const checkCondition = () => {
          if (!isConditionMet()) {
            // The timeout starts again whenever the table changes, because a test can be slow on a busy machine.
            timeout.refresh()
            return
          }
          clearTimeout(timeout)
          this.listeners.delete(checkCondition)
          resolve()
        }
        this.listeners.add(checkCondition)
      })
    }
    if (!this.table) throw new Error('No table')
    return this.table
  }

  async leave(): Promise<void> {
    if (this.socket.readyState === WebSocket.CLOSED) return
    const closed = new Promise((resolve) => this.socket.once('close', resolve))
    this.socket.close()
    await closed
  }

  command(type: GameCommandType, fields: Record<string, unknown> = {}, commandId = newCommandId()): Promise<RoomReply> {
    return this.askRaw({ type, ...this.seatFields, commandId, ...fields })
  }

  /** Makes all moves automatically from now on. */
  play(): void {
    this.isPlaying = true
    void this.move()
  }

  private async move(): Promise<void> {
    const { table, own } = this
    if (!table || !own || own.selfPlayerId !== this.seat) return
    if (this.seenHand !== table.handNumber && table.phase === 'FIRST_ASKING' && own.hand.length >= 3) {
      this.seenHand = table.handNumber
      void this.ask('ENTER_LIVE_TABLE', this.seatFields)
    }
    const moves = this.movesAt(table, own)
    const turnKey = `${table.handNumber} ${table.phase} ${table.askTimingWindow?.deadlineMs} ${table.turnTimeout?.deadlineMs}`
    if (moves.length === 0 || turnKey === this.lastMove) return
    this.lastMove = turnKey
    if (this.moveDelayMs > 0) await new Promise((resolve) => setTimeout(resolve, this.moveDelayMs))
    for (const { type, ...fields } of moves) {
      const reply = await this.command(type, fields)
      if (reply.type === 'OK') return
    }
  }

  /** Returns possible moves, best first. */
  private movesAt(
    table: RoomPublicSnapshot,
    own: RoomPrivateSnapshot,
  ): ({ type: GameCommandType } & Record<string, unknown>)[] {
    const window = table.askTimingWindow?.phase
    const isOverMatch = Math.min(table.matchScore?.TeamA ?? 10, table.matchScore?.TeamB ?? 10) <= 0
    if (table.phase === 'CLOSED') return isOverMatch ? [] : [{ type: 'START_NEXT_HAND' }]
    if (table.openTrumpDecisionDeadlineMs) {
      const trumpMode = table.handNumber % 2 ? 'OPEN' : 'HIDDEN'
      return table.trumpOwner === this.seat ? [{ type: 'SET_TRUMP', trumpOwner: this.seat, trumpMode }] : []
    }
    if (window === 'OPENING') {
      const isFirst = table.dealer && firstAskerAfter(table.dealer) === this.seat
      return isFirst ? [{ type: 'PLACE_ASK', bidValue: 60, cardId: own.hand[0].id }] : []
    }
    if (window === 'HIGH_ASK_INITIAL' && table.handNumber % 3 === 0) return [{ type: 'CALL_120', bidValue: 120 }]
    if (window) {
      const isAsked = window === 'HIGH_ASK_INITIAL' || table.currentBid?.teamId !== teamIdOfSeat(this.seat)
      const hasSpoken = table.askHistory?.some((ask) => ask.playerId === this.seat && ask.windowPhase === window)
      return isAsked && !hasSpoken ? [{ type: 'PASS_ASK' }] : []
    }
    if (table.phase !== 'PLAYING' || table.turnTimeout?.expectedPlayerId !== this.seat) return []
    return cardsToTry(table, own).map(({ id }) => ({ type: 'PLAY_CARD', cardId: id, playClosed: false }))
  }
}

function cardsToTry(table: RoomPublicSnapshot, { hand, closedTrumpCard }: RoomPrivateSnapshot): RoomCard[] {
  const ledSuit = table.currentTrick?.playedCards[0]?.card?.suit
  const cardsOfOtherSuits = hand.filter((card) => card.suit !== ledSuit)
  // Cards of the hidden trump suit are tried last.
  cardsOfOtherSuits.sort((a, b) => Number(a.suit === closedTrumpCard?.suit) - Number(b.suit === closedTrumpCard?.suit))
  return [
    ...hand.filter((card) => card.suit === ledSuit),
    ...cardsOfOtherSuits,
    ...(closedTrumpCard ? [closedTrumpCard] : []),
  ]
}
