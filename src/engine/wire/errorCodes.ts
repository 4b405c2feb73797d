/**
 * Errors of the game server, by code. Responses contain both the code and this text. Older versions of the client and
 * the server recognise an error by a phrase in its text, so no text may contain the phrase of another error.
 */
export const ERROR_TEXTS = {
  rateLimited: 'rate_limited: rate limit exceeded',
  frameTooLarge: 'Frame too large',
  unknownRequest: 'Unknown request',
  invalidRequest: 'Invalid request',
  notAllowed: 'Action not allowed',
  serverBusy: 'Server is busy',

  roomNotFound: 'Room not found',
  roomExists: 'Room already exists',
  roomFull: 'Room is full: player seat already taken',
  seatTaken: 'Player seat already taken',
  boundElsewhere: 'Connection already bound to another room',
  roomClosed: 'Room is closed',
  roomIdle: 'Room is closed: nobody was active',
  placeNeeded: 'Room is closed: its place was needed',
  tableLost: 'Room is closed: the table was lost',
  joinAfterStart: 'Room is closed: cannot join after match start',
  lobbyOver: 'Room is closed: match already started',
  tokenUnknown: 'Reconnect token unknown',
  tokenWrong: 'Reconnect token does not match',
  tokenExpired: 'Reconnect token expired',
  joinedElsewhere: 'Reconnect token unknown: the player has joined another table',
  seatElsewhere: 'seat-elsewhere',
  notSeated: 'Forbidden: player is not seated',
  badAccessToken: 'Forbidden: access token not accepted',
  hostOnly: 'Forbidden: host only',

  hostStarts: 'Only host can start the match.',
  fourPlayers: 'Four players are required to start.',
  allReady: 'All players must be ready.',
  alreadyStarted: 'Match already started',

  commandIdMissing: 'commandId is required',
  questionChanged: 'Stale room revision',
  notYourTurn: 'Only current asker may act',
  notABid: 'Invalid first asking bid',
  ownTeamHoldsBid: 'Same team cannot overbid',
  bidTooLow: 'Bid must be higher',
  counterTooLow: 'Counterbid must be higher',
  askOutsideWindow: 'PLACE_ASK is only allowed during FIRST_ASKING',
  overbidOver: 'Overbid window has expired',
  counterOver: 'Counter-bid window has expired',
  callOutsideWindow: 'CALL_120 is only allowed in the high-ask window',
  callStands: 'CALL_120 already active',
  counterOutsideWindow: 'COUNTER_BID is only allowed in the high-ask window',
  counterWithoutCall: 'COUNTER_BID requires an active call',
  noTrumpChoice: 'Cannot set trump outside playing phase',
  cardIdMissing: 'cardId is required',
  notYourCard: 'Card is not owned by player',
  mustFollowSuit: 'Must follow suit: close card not in led suit',
  trumpLocked: 'Closed trump card cannot be played now',
  movedOn: 'Cannot finalize: the table has moved on',
  mustOpen: 'First asker has to bid',
} as const
/**
 * Derived from the keys of the table above, so a new entry becomes a valid code at once, and
 * removing one breaks the build wherever its literal is still used as an `ErrorCode`. The codes
 * are the keys, not the texts: `roomFull` is one, while "Room closed" or "Room not found" is not.
 */
export type ErrorCode = keyof typeof ERROR_TEXTS

/**
 * Narrows a value of unknown origin, such as a field of a parsed response, to a key of
 * `ERROR_TEXTS`. The string check has to stay: `Object.hasOwn` converts its key to a string, so
 * the array `['roomFull']` would otherwise pass. `hasOwn` instead of `in` keeps out inherited
 * names such as `toString`. Null, undefined, a different spelling of the case and a code that this
 * table lacks all give false, so callers need a branch for errors they cannot name.
 */
export const isErrorCode = (value: unknown): value is ErrorCode =>
  typeof value === 'string' && Object.hasOwn(ERROR_TEXTS, value)
