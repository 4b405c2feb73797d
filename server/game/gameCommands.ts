/*
 * Turns the commands of seated players into events for the match and reports refusals as error
 * codes. A command wrapped by `oncePerCommand` is first looked up among the seat's earlier
 * results, then checked against the pending decision, and only then carried out. Most actions
 * check the phase of the match themselves and leave the rules of the game to the match, whose
 * errors are translated into codes for the page. The room is told about a change only after a move
 * has succeeded.
 */
import type { MatchEvent } from '../../src/engine/match/match'
import type { MatchState, MoveError } from '../../src/engine/match/matchState'
import { isMatchOver } from '../../src/engine/rules/lifelines'
import type { SeatId } from '../../src/engine/rules/seats'
import type { ErrorCode } from '../../src/engine/wire/errorCodes'
import { applyToMatch } from './matchRun'
import { ensure, RequestError } from './requestError'
import type { Room, SeatedPlayer } from './room'

type Command = { commandId?: string; actionEpoch?: number }
type Bid = Command & { bidValue?: number; cardId?: string }

const MAX_REMEMBERED_COMMANDS = 200

/**
 * A player who makes a move accepts the match, even if the host started it before the player was ready. From then on,
 * leaving costs the player coins.
 */
function acceptMatch({ room, seat }: SeatedPlayer): void {
  // A player who makes a move has seen the hand, even if this was not confirmed yet.
  if (room.match) seat.seenHand = Math.max(seat.seenHand, room.match.handNumber)
  // Only the first accepted move has to announce the change; later ones return here.
  if (seat.ready) return
  seat.ready = true
  room.changed()
}

/**
 * Throws if the decision for which the command was sent is no longer pending, because another player has moved or the
 * turn timer has ended.
 */
function ensureSameDecision({ room }: SeatedPlayer, { actionEpoch }: Command): void {
  // A command sent for epoch 12 is refused once the match is at 13. One without an epoch skips
  // this check.
  ensure(actionEpoch === undefined || actionEpoch === room.match?.actionEpoch, 'questionChanged')
}

/** Runs each command once. If the reply is lost, the player's page sends the command again and gets the same result. */
export function oncePerCommand<C extends Command>(act: (seated: SeatedPlayer, command: C) => void) {
  return (seated: SeatedPlayer, command: C): void => {
    const { commandId } = command
    ensure(commandId, 'commandIdMissing')
    const { commandResults } = seated.seat
    // The map has three answers: undefined for a new command, null for one that succeeded, and an
    // error code for one that failed. A repeated command gets its old outcome without running
    // again.
    const previousResult = commandResults.get(commandId)
    if (previousResult) throw new RequestError(previousResult)
    if (previousResult === null) return
    let result: ErrorCode | null = null
    try {
      // This runs inside the `try`, so a refusal for a changed decision is remembered as well.
      ensureSameDecision(seated, command)
      act(seated, command)
      // This comes after the action, so a refused move does not make the player accept the match.
      acceptMatch(seated)
    } catch (error) {
      // Unexpected errors are remembered as `notAllowed`, the code that `sendError` also replies
      // with, so a repeat gets the same answer.
      result = error instanceof RequestError ? error.reason : 'notAllowed'
      throw error
    } finally {
      commandResults.set(commandId, result)
      seated.seat.lastReply = [commandId, result]
      // A Map yields its keys in the order of insertion, so the oldest go first. With 201 results,
      // one is deleted and the loop stops.
      for (const oldest of commandResults.keys()) {
        if (commandResults.size <= MAX_REMEMBERED_COMMANDS) break
        commandResults.delete(oldest)
      }
    }
  }
}

type MoveErrorCodes = Readonly<Record<MoveError, ErrorCode>>

const MOVE_ERRORS: MoveErrorCodes = {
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
/**
 * The same match error means something different for each kind of move: `movedOn` tells a bidder
 * that the time for overbidding has ended.
 */
const BID_ERRORS: MoveErrorCodes = { ...MOVE_ERRORS, movedOn: 'overbidOver' }
const COUNTER_ERRORS: MoveErrorCodes = {
  ...MOVE_ERRORS,
  bidTooLow: 'counterTooLow',
  hasSpoken: 'counterOver',
  movedOn: 'counterOver',
}

/**
 * The match returns an error instead of throwing. Throwing it here skips `room.changed()` and lets
 * `oncePerCommand` record the code.
 */
function applyMove(room: Room, event: MatchEvent, reasons = MOVE_ERRORS): void {
  const error = applyToMatch(room, event)
  if (error) throw new RequestError(reasons[error])
  room.changed()
}

const FIRST_ASKING: readonly MatchState['phase'][] = ['DEAL_FIRST_4', 'FIRST_ASK_OPEN', 'FIRST_OUTBID']

/**
 * A missing amount is passed on as 0, and the match decides whether to accept it.
 */
export function placeAsk({ room, seat }: SeatedPlayer, { bidValue = 0, cardId }: Bid): void {
  ensure(room.match && FIRST_ASKING.includes(room.match.phase), 'askOutsideWindow')
  applyMove(room, { kind: 'bid', seat: seat.id, value: bidValue, cardId }, BID_ERRORS)
}

export function call120({ room, seat }: SeatedPlayer, { bidValue = 120, cardId }: Bid): void {
  // This check has to come first, because the next one would also fail in the counter phase, but
  // with the less precise `callOutsideWindow`. Without a match, the phase is undefined and the
  // second check refuses the command.
  ensure(room.match?.phase !== 'HIGH_ASK_COUNTER', 'callStands')
  ensure(room.match?.phase === 'HIGH_ASK_INITIAL', 'callOutsideWindow')
  applyMove(room, { kind: 'bid', seat: seat.id, value: bidValue, cardId }, BID_ERRORS)
}

export function counterBid({ room, seat }: SeatedPlayer, { bidValue = 0, cardId }: Bid): void {
  ensure(room.match?.phase !== 'HIGH_ASK_INITIAL', 'counterWithoutCall')
  ensure(room.match?.phase === 'HIGH_ASK_COUNTER', 'counterOutsideWindow')
  applyMove(room, { kind: 'bid', seat: seat.id, value: bidValue, cardId }, COUNTER_ERRORS)
}

/**
 * There is no phase check here, so a pass at the wrong time is refused by the match with the
 * general codes.
 */
export function passAsk({ room, seat }: SeatedPlayer): void {
  applyMove(room, { kind: 'pass', seat: seat.id })
}

export function setTrump(
  { room, seat }: SeatedPlayer,
  { trumpOwner, trumpMode }: Command & { trumpOwner: SeatId; trumpMode: 'OPEN' | 'HIDDEN' },
): void {
  ensure(room.match?.phase === 'OPEN_CLOSED_DECISION', 'noTrumpChoice')
  ensure(trumpOwner === seat.id, 'notYourTurn')
  // The page's `HIDDEN` is called `CLOSED` in the match.
  applyMove(room, { kind: 'chooseTrumpMode', seat: seat.id, mode: trumpMode === 'OPEN' ? 'OPEN' : 'CLOSED' })
}

export function playCard({ room, seat }: SeatedPlayer, { cardId }: Command & { cardId?: string }): void {
  ensure(cardId, 'cardIdMissing')
  applyMove(room, { kind: 'playCard', seat: seat.id, cardId })
}

export function startNextHand({ room, seat }: SeatedPlayer): void {
  const { match } = room
  ensure(match?.phase === 'SCORECARD' && !match.ending && !isMatchOver(match.lifelines), 'movedOn')
  // This sends no event to the match. It only notes which hand's scorecard the player has finished
  // with, so the note for hand 3 does not equal the number of hand 4.
  seat.readHand = match.handNumber
  room.changed()
}
