/*
 * Translates the server's refusal texts into a fixed set of codes and into messages for the
 * player. Both exported functions pass the text to `matchServerText` with a table of phrases: one
 * table gives the code, the other tells whether a seat can still be recovered. The server's own
 * wording is not shown to the player, so a changed text on the server needs a matching phrase
 * here.
 */
import { matchServerText, type ServerTextRules } from './matchServerText'

/** Why a table action was refused, in words for the player. */
export const SERVER_ERROR_MESSAGES = Object.freeze({
  NOT_YOUR_TURN: 'It is not your turn yet.',
  ROOM_CLOSED: 'This room has closed.',
  ROOM_FULL: 'All seats are taken.',
  ALREADY_STARTED: 'The match has already started.',
  NEED_FOUR_PLAYERS: 'Four players are needed to start.',
  NEED_ALL_READY: 'Waiting for all players to ready up.',
  ONLY_HOST_CAN_START: 'Only the host can start the match.',
  PLAYER_NOT_SEATED: 'You are not seated in this room.',
  ACTION_NO_LONGER_VALID: 'Action is no longer valid.',
  STALE_TURN: 'Bidding moved on.',
  ILLEGAL_BID: 'That bid is not allowed.',
  ILLEGAL_CARD: 'That card cannot be played here.',
  DUPLICATE_ACTION: 'Already received — no need to retry.',
  RATE_LIMITED: 'Slow down a moment.',
  PARTNER_BID: 'Your partner already bid for your team.',
  BIDDING_MOVED_ON: 'Bidding moved on.',
  CONNECTION_LOST: 'Connection lost. Trying to reconnect…',
  RECONNECTING: 'Reconnecting…',
  WAITING_FOR_PLAYER: 'Waiting for the next player.',
  MATCH_COMPLETE: 'Match complete.',
  GENERIC_REJECT: 'Action not allowed.',
})

/**
 * Derived from the keys of the messages, so a code without a message does not compile.
 */
export type ROOM_ERROR_CODE = keyof typeof SERVER_ERROR_MESSAGES
export type ServerRejection = { code: ROOM_ERROR_CODE; message: string }

/**
 * The phrases are in lower case, although the server's texts may contain capitals. Earlier rules
 * win: "Forbidden: player is not seated, room is closed" gives ROOM_CLOSED because that rule
 * stands above PLAYER_NOT_SEATED. Keep this in mind when adding or moving a rule.
 */
const RULES: ServerTextRules<ROOM_ERROR_CODE> = [
  [['commandid is required'], 'DUPLICATE_ACTION'],
  [['rate limit exceeded'], 'RATE_LIMITED'],
  [['stale room revision'], 'STALE_TURN'],
  [['only host can start'], 'ONLY_HOST_CAN_START'],
  [['match already started'], 'ALREADY_STARTED'],
  [['four players are required'], 'NEED_FOUR_PLAYERS'],
  [['all players must be ready'], 'NEED_ALL_READY'],
  [['cannot join after match start'], 'ALREADY_STARTED'],
  [['player seat already taken'], 'ROOM_FULL'],
  [['room is closed'], 'ROOM_CLOSED'],
  [['player is not seated'], 'PLAYER_NOT_SEATED'],
  [['invalid first asking bid'], 'ILLEGAL_BID'],
  [['only current asker'], 'NOT_YOUR_TURN'],
  [['same team cannot overbid'], 'PARTNER_BID'],
  [
    [
      'bid must be higher',
      'counter-bid window has expired',
      'counterbid must be higher',
      'overbid window has expired',
      'place_ask is only allowed during first_asking',
    ],
    'BIDDING_MOVED_ON',
  ],
  [
    [
      'cardid is required',
      'card is not owned by player',
      'cannot play closed when following suit',
      'close card not in',
      'closed trump card',
    ],
    'ILLEGAL_CARD',
  ],
  [['cannot set trump outside playing phase'], 'STALE_TURN'],
  [
    [
      'cannot finalize',
      'ask timer has not yet expired',
      'call_120 already active',
      'call_120 is only allowed',
      'call_120 requires an existing ask',
    ],
    'ACTION_NO_LONGER_VALID',
  ],
  [['counter_bid is only allowed'], 'STALE_TURN'],
  [['counter_bid requires an active'], 'ACTION_NO_LONGER_VALID'],
  [
    [
      'expire_ask_timer is only valid',
      'expire_open_trump_decision is only valid',
      'expire_trick_clear is only valid',
      'expire_turn is only valid',
    ],
    'STALE_TURN',
  ],
  [['cannot abandon'], 'ACTION_NO_LONGER_VALID'],
]

/**
 * A text that matches no rule, such as "Action rejected" or an empty one, becomes GENERIC_REJECT,
 * so the caller always gets a message.
 */
export function mapServerError(error: string): ServerRejection {
  const code = matchServerText(RULES, error) ?? 'GENERIC_REJECT'
  return { code, message: SERVER_ERROR_MESSAGES[code] }
}

/**
 * Only refusals that no later attempt can overcome belong here. A phrase that is too general would
 * make the player lose a seat that is still reserved.
 */
const FINAL_REBIND_REFUSALS: ServerTextRules<true> = [
  [['reconnect token unknown', 'reconnect token does not match', 'token expired', 'room not found'], true],
]

/** Whether the seat is gone for good. */
export function isFatalRebindError(error: string): boolean {
  // Without a match the answer is false, so an unknown error, like a rate limit, keeps the seat.
  return matchServerText(FINAL_REBIND_REFUSALS, error) ?? false
}
