import type { MatchEvent } from '../../src/engine/match/match'
import type { MatchRefusal, MatchState } from '../../src/engine/match/matchState'
import { isMatchOver } from '../../src/engine/rules/lifelines'
import type { SeatId } from '../../src/engine/rules/seats'
import type { RefusalReason } from '../../src/engine/wire/refusals'
import { tellMatch } from './matchRun'
import { demand, Refusal } from './refusal'
import type { Held, Room } from './room'

type Command = { commandId?: string; actionEpoch?: number }
type Bid = Command & { bidValue?: number; cardId?: string }

const REMEMBERED_COMMANDS = 200

/**
 * A player who makes a move accepts the match, even if the host started it without waiting. From then on leaving costs
 * coins.
 */
function joinIn({ room, seat }: Held): void {
  // A player who makes a move has cards, even if the page has not confirmed them.
  if (room.match) seat.seenHand = Math.max(seat.seenHand, room.match.handNumber)
  if (seat.ready) return
  seat.ready = true
  room.changed()
}

/** Throws if another player or the turn timer has changed the decision while the command was on its way. */
function demandSameQuestion({ room }: Held, { actionEpoch }: Command): void {
  demand(actionEpoch === undefined || actionEpoch === room.match?.actionEpoch, 'questionChanged')
}

/** Runs each command once. A page that has lost the reply sends the command again and gets the same result. */
export function once<C extends Command>(act: (held: Held, command: C) => void) {
  return (held: Held, command: C): void => {
    const { commandId } = command
    demand(commandId, 'commandIdMissing')
    const { answers } = held.seat
    const before = answers.get(commandId)
    if (before) throw new Refusal(before)
    if (before === null) return
    let answer: RefusalReason | null = null
    try {
      demandSameQuestion(held, command)
      act(held, command)
      joinIn(held)
    } catch (error) {
      answer = error instanceof Refusal ? error.reason : 'notAllowed'
      throw error
    } finally {
      answers.set(commandId, answer)
      held.seat.lastAnswer = [commandId, answer]
      for (const oldest of answers.keys()) {
        if (answers.size <= REMEMBERED_COMMANDS) break
        answers.delete(oldest)
      }
    }
  }
}

type Reasons = Readonly<Record<MatchRefusal, RefusalReason>>

const REASONS: Reasons = {
  movedOn: 'movedOn',
  notYourTurn: 'notYourTurn',
  mustOpen: 'mustOpen',
  notABid: 'notABid',
  ownTeamHoldsBid: 'ownTeamHoldsBid',
  bidTooLow: 'bidTooLow',
  hasSpoken: 'overbidOver',
  notYourCard: 'notYourCard',
  mustFollowSuit: 'mustFollowSuit',
  trumpLocked: 'trumpLocked',
}
const ASK_REASONS: Reasons = { ...REASONS, movedOn: 'overbidOver' }
const COUNTER_REASONS: Reasons = {
  ...REASONS,
  bidTooLow: 'counterTooLow',
  hasSpoken: 'counterOver',
  movedOn: 'counterOver',
}

function play(room: Room, event: MatchEvent, reasons = REASONS): void {
  const refusal = tellMatch(room, event)
  if (refusal) throw new Refusal(reasons[refusal])
  room.changed()
}

const FIRST_ASKING: readonly MatchState['phase'][] = ['DEAL_FIRST_4', 'FIRST_ASK_OPEN', 'FIRST_OUTBID']

export function placeAsk({ room, seat }: Held, { bidValue = 0, cardId }: Bid): void {
  demand(room.match && FIRST_ASKING.includes(room.match.phase), 'askOutsideWindow')
  play(room, { kind: 'bid', seat: seat.id, value: bidValue, cardId }, ASK_REASONS)
}

export function call120({ room, seat }: Held, { bidValue = 120, cardId }: Bid): void {
  demand(room.match?.phase !== 'HIGH_ASK_COUNTER', 'callStands')
  demand(room.match?.phase === 'HIGH_ASK_INITIAL', 'callOutsideWindow')
  play(room, { kind: 'bid', seat: seat.id, value: bidValue, cardId }, ASK_REASONS)
}

export function counterBid({ room, seat }: Held, { bidValue = 0, cardId }: Bid): void {
  demand(room.match?.phase !== 'HIGH_ASK_INITIAL', 'counterWithoutCall')
  demand(room.match?.phase === 'HIGH_ASK_COUNTER', 'counterOutsideWindow')
  play(room, { kind: 'bid', seat: seat.id, value: bidValue, cardId }, COUNTER_REASONS)
}

export function passAsk({ room, seat }: Held): void {
  play(room, { kind: 'pass', seat: seat.id })
}

export function setTrump(
  { room, seat }: Held,
  { trumpOwner, trumpMode }: Command & { trumpOwner: SeatId; trumpMode: 'OPEN' | 'HIDDEN' },
): void {
  demand(room.match?.phase === 'OPEN_CLOSED_DECISION', 'noTrumpChoice')
  demand(trumpOwner === seat.id, 'notYourTurn')
  play(room, { kind: 'chooseTrumpMode', seat: seat.id, mode: trumpMode === 'OPEN' ? 'OPEN' : 'CLOSED' })
}

export function playCard({ room, seat }: Held, { cardId }: Command & { cardId?: string }): void {
  demand(cardId, 'cardIdMissing')
  play(room, { kind: 'playCard', seat: seat.id, cardId })
}

export function startNextHand({ room, seat }: Held): void {
  const { match } = room
  demand(match?.phase === 'SCORECARD' && !match.ending && !isMatchOver(match.lifelines), 'movedOn')
  seat.readHand = match.handNumber
  room.changed()
}
