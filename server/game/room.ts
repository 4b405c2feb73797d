import type { MatchState } from '../../src/engine/match/matchState'
import type { RandomSource } from '../../src/engine/rules/random'
import { nextSeat, SEATS, type SeatId } from '../../src/engine/rules/seats'
import { REMATCH_WINDOW_MS } from '../../src/engine/wire/reactions'
import type { RefusalReason } from '../../src/engine/wire/refusals'
import type { RoomRematch } from '../../src/engine/wire/roomSnapshots'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'
import { type Allowance, createAllowance } from '../rateLimits'
import type { RoomRecord } from './records/roomRecord'
import type { SeatTokens } from './seatTokens'
import type { GameSettings } from './settings'
import { textFrame } from './textFrame'
import type { WarnOnce } from './warnOnce'

/** What all rooms share. */
export type House = {
  settings: GameSettings
  now(): number
  random: RandomSource
  /** Writes down what has changed at a table. Called before anybody is told of it. */
  keep(room: Room): void
  warnOnce: WarnOnce
}

/** A person at a table. */
export type Held = { room: Room; seat: Seat }

/** A player's connection, as the rooms know it. The seat that it holds is who it is. */
export type Link = {
  readonly address: string
  readonly isOpen: boolean
  /** The page reads more slowly than it is written to. What others say must not cost it its seat, so it misses that. */
  readonly isBehind: boolean
  held: Held | null
  /** Where the person sat down: the same on each connection of a page. */
  page: string | undefined
  send(frame: ServerFrame): void
  /** What `textFrame` has made, for one page or for several. */
  sendFrame(frame: Buffer): void
}

/** Somebody at the table, a person or a computer player. */
export type Seat = {
  id: SeatId
  displayName: string
  /** The account of a signed-in person. */
  userId: string | null
  /** What the person's device calls them, as a hash. */
  guest: string | null
  /** Settles once the backend has said who it is. */
  identified: Promise<void>
  /** The person is signed in, and the backend has not said so yet. */
  isUnnamed: boolean
  /** After a restart: takes the account that the page shows as it comes back. */
  claim: ((userId: string | null | Promise<string | null>) => void) | null
  /** A computer player from the start. */
  isComputer: boolean
  ready: boolean
  /** As the host, this person's page calls computer players to the free seats. */
  fillsSeats: boolean
  tokens: SeatTokens
  link: Link | null
  drop: Drop | null
  /** A computer player sits in for the person. */
  isTakenOver: boolean
  /** The person gave the seat up during the match and cannot come back. */
  hasLeft: boolean
  /** How the last commands were answered: null when granted. */
  answers: Map<string, RefusalReason | null>
  /** The newest of them: a page has one command under way. */
  lastAnswer: readonly [string, RefusalReason | null] | null
  /** Number of the last hand whose cards the page holds. */
  seenHand: number
  /** Number of the last hand whose scorecard the person has seen enough of. */
  readHand: number
  talk: Allowance
  voiceBytes: Allowance
  cards: SeatCards | null
  /** What the page was told last. */
  told: { cards: SeatCards | null; revision: number; chatId: number }
}

/** The cards that only the seat's own page may know, as JSON, and what they were made from. */
export type SeatCards = { text: string; handSize: number; source: readonly unknown[] }

/** What somebody wrote, as the pages get it. */
type Chat = { readonly chatId: number; readonly frame: Buffer }

/** Replaced when it changes, never changed inside. */
export type Drop = {
  readonly atMs: number
  /** It may cost coins: a hand was being played. */
  readonly duringHand: boolean
  readonly isCounted: boolean
  /** Nobody was left in the lobby: its people may be sending the code to their friends. */
  readonly leftNobody: boolean
  /** When somebody came to that lobby, who cannot begin without a host. */
  readonly awaitedSinceMs: number | null
  /** The person was there: the server itself was away. */
  readonly isServers: boolean
}

/** Who sat where at the table before, for the same seats again. */
export type Reunion = {
  /** Another person becomes host when the old one has not come by then. */
  awaitHostUntilMs: number
  /** `isComing`: said yes to another match, and is not here yet. */
  guests: (Pick<Seat, 'userId' | 'guest' | 'displayName'> & { seat: SeatId; isComing: boolean })[]
  /** They come along, and sit wherever nobody else does when the match begins. */
  computers: { seat: SeatId; displayName: string }[]
  /** The match begins as soon as all who are coming are here. */
  beginsByItself: boolean
}

export type Room = {
  house: House
  code: string
  /** Network address of whoever opened it. */
  openedFrom: string
  openedAtMs: number
  /** When one of its people last did something. */
  touchedAtMs: number
  host: SeatId
  seats: Partial<Record<SeatId, Seat>>
  reunion: Reunion | null
  /** Who wants to play again, once the match is over. */
  votes: Readonly<Partial<RoomRematch['votes']>>
  firstVoteAtMs: number | null
  /** Code of the table where its people meet again. */
  successor: string | null
  /** Who named it, and goes there as the host. */
  successorHost: SeatId | null
  /** This time has parts of a millisecond, which tell moments apart. */
  successorNamedAtMs: number
  /** The match there has begun, and nobody can follow any more. */
  hasSuccessorBegun: boolean
  /** Whose seats were free by then: nobody keeps them at the next table. */
  leftBehind: readonly SeatId[]
  /** None in the lobby. */
  match: Readonly<MatchState> | null
  /** A match that outlived its server waits until then for its people. */
  waitsUntilMs: number | null
  /** When the match was decided or given up. */
  overAtMs: number | null
  isClosed: boolean
  record: RoomRecord
  /** The result is being stored; until then the pages see the table as it was before. */
  isHeldBack: boolean
  /** What the pages were told last: the course of the match, and who sits at the table. */
  published: { match: Room['match']; about: string; revision: number }
  chatCount: number
  /** The last things written, for pages that were away. */
  chats: readonly Chat[]
  reactionCount: number
  lastReactionAtMs: number
  voiceDisabled: { byPlayerId: SeatId; sentAt: string } | null
  /** What people who left the lobby may still say: whoever comes next goes on with it, and so does who comes back. */
  spareAllowances: Pick<Seat, 'talk' | 'voiceBytes'>[]
  /** Reconnect tokens of lobby seats that were not held any longer. */
  expiredTokens: readonly string[]
  timer: NodeJS.Timeout | null
  /** To be called after every change: does what is due, then tells the pages. */
  changed(): void
}

export const AWAIT_HOST_MS = 60_000
export const ROOM_LIFE_MS = 12 * 60 * 60 * 1000

/** What a page knows that has just connected. */
export const TOLD_NOTHING: Seat['told'] = { cards: null, revision: 0, chatId: 0 }

export function newSeat(house: House, who: Pick<Seat, 'id' | 'displayName' | 'userId' | 'isComputer'>): Seat {
  return {
    ...who,
    guest: null,
    identified: Promise.resolve(),
    isUnnamed: false,
    claim: null,
    ready: who.isComputer,
    fillsSeats: false,
    tokens: [],
    link: null,
    drop: null,
    isTakenOver: false,
    hasLeft: false,
    answers: new Map(),
    lastAnswer: null,
    seenHand: 0,
    readHand: 0,
    talk: createAllowance(house.settings.rates.talk),
    voiceBytes: createAllowance(house.settings.rates.voiceBytes),
    cards: null,
    told: { ...TOLD_NOTHING },
  }
}

/** A time on the clock of the tables, which tests let run faster. */
export function scaled(house: House, ms: number): number {
  return ms * house.settings.clockScale
}

export function seatsOf({ seats }: Room): Seat[] {
  return SEATS.map((id) => seats[id]).filter((seat) => seat !== undefined)
}

export function peopleOf(room: Room): Seat[] {
  return seatsOf(room).filter((seat) => !seat.isComputer)
}

/** The person was there when the server went away, and is on the way back. */
export function isAwaited({ drop, isTakenOver }: Seat): boolean {
  return drop?.isServers === true && !isTakenOver
}

/** A shorter gap is a page that gives way to the next one. */
export const AWAY_MS = 3000

/** How long a seat is held for somebody who dropped. */
export const HELD_MS = 120_000
/** The same in a lobby where nobody else waits. */
export const HELD_ALONE_MS = 15 * 60_000

export function isHeldNoLonger({ house, match }: Room, { drop }: Seat): boolean {
  const heldMs = !match && drop?.leftNobody ? HELD_ALONE_MS : HELD_MS
  return drop !== null && house.now() >= drop.atMs + scaled(house, heldMs)
}

export function isAway({ house }: Room, { drop, hasLeft }: Seat): boolean {
  return hasLeft || (drop !== null && house.now() >= drop.atMs + scaled(house, AWAY_MS))
}

/** Nobody has been connected for as long as a seat is held. */
export function isDeserted(room: Room): boolean {
  return peopleOf(room).every((seat) => isHeldNoLonger(room, seat))
}

/** Only one person has to do with the table. */
export function isForOne(room: Room): boolean {
  return peopleOf(room).filter((seat) => !seat.hasLeft).length === 1
}

export function isIdle({ house, touchedAtMs }: Room, ms: number): boolean {
  return house.now() >= touchedAtMs + scaled(house, ms)
}

export function isRunning(room: Room): boolean {
  return room.match !== null && room.overAtMs === null
}

export function lifeEndOf(room: Room): number {
  return room.openedAtMs + scaled(room.house, ROOM_LIFE_MS)
}

/** The next person in turn order gets the mark, one who is there if anybody is. */
export function passHostMark(room: Room): void {
  const others = [nextSeat(room.host)]
  while (others.length < 3) others.push(nextSeat(others[others.length - 1]))
  const people = others.flatMap((id) => room.seats[id] ?? []).filter((seat) => !seat.isComputer && !seat.hasLeft)
  room.host = (people.find((seat) => seat.link) ?? people[0])?.id ?? room.host
}

export function keepVote(room: Room, seat: SeatId, vote: RoomRematch['votes'][SeatId]): void {
  room.votes = { ...room.votes, [seat]: vote }
  room.firstVoteAtMs ??= room.house.now()
}

/** The time for the vote runs from the first one: who is gone by its end holds the others up no longer. */
export function voteEndOf({ house, firstVoteAtMs }: Room): number {
  return firstVoteAtMs === null ? Number.POSITIVE_INFINITY : firstVoteAtMs + scaled(house, REMATCH_WINDOW_MS)
}

/**
 * The seats of people who are gone, once the time for the vote is over or everybody else wants to play on. Whoever said
 * yes is only on the way. Nobody waits for one for whom a computer player sat in at the end.
 */
export function freeSeatsOf(room: Room): SeatId[] {
  const isUndecided = (seat: Seat) => !seat.hasLeft && !seat.isTakenOver && !room.votes[seat.id]
  if (room.house.now() < voteEndOf(room) && peopleOf(room).some(isUndecided)) return []
  const isGone = (seat: Seat) => room.votes[seat.id] === 'left' || isAway(room, seat)
  return peopleOf(room)
    .filter((seat) => room.votes[seat.id] !== 'confirmed' && isGone(seat))
    .map(({ id }) => id)
}

export function tellEverybody(room: Room, frame: ServerFrame): void {
  const bytes = textFrame(JSON.stringify(frame))
  for (const { link } of peopleOf(room)) if (link && !link.isBehind) link.sendFrame(bytes)
}
