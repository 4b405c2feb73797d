import type { ErrorCode } from '../../engine/wire/errorCodes'
import type { ServerError } from '../../engine/wire/serverFrames'

/** The texts for errors at the table. */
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
export type ROOM_ERROR_CODE = keyof typeof SERVER_ERROR_MESSAGES

/**
 * The effects of an error code, and its text for each page that can show it. A page without a text shows the server's
 * own message.
 */
type ErrorMeaning = {
  /** The text for a player at the table, as a key of `SERVER_ERROR_MESSAGES`. */
  table: ROOM_ERROR_CODE
  /** The text for a player who joins by room code. */
  join?: string
  waitingRoom?: string
  /** The text for a player whose seat cannot be restored. */
  seat?: string
  /** The seat is lost for good, so the device forgets it. */
  endsSeat?: true
  /** The table no longer exists. */
  endsTable?: true
}

const RATE_LIMIT_TEXT = 'Too many quick taps — give the table a moment and try again.'
export const TABLE_FULL_TEXT = 'This table is full.'
const SEAT_TAKEN_TEXT = 'That seat just filled up — please try again, the server will pick a fresh seat.'
const ACTION_CONFLICT_TEXT = 'Action conflict — please refresh and try again.'
const SEATED_ELSEWHERE_TEXT = 'This device is already in another private table — leave that one first to join here.'
const TABLE_GONE_TEXT = 'This table no longer exists. The host may have closed it.'
const SESSION_EXPIRED_TEXT = 'This table session has refreshed — please rejoin to take your seat again.'
const TABLE_LOST_TEXT = 'The game server started anew and could not bring this table back. It costs nobody anything.'

export const MOVED_TEXT = 'You have joined another table.'
/** For a page that wanted to join by itself. */
const AT_OTHER_TABLE_TEXT = 'You are at another table now. Try again if you want to leave that one.'
const ON_OTHER_PAGE_TEXT = 'You are at this table on another page or device. Try again if you want to play here.'
const TABLE_IDLE_TEXT = 'Nobody did anything here for a while, so the table closed.'
const SERVER_FULL_TEXT = 'The game server was full, and this table had to make room for others.'

const CLOSED = {
  join: 'This table has already started or closed.',
  waitingRoom: 'This table has already started or closed.',
  seat: 'This table has already closed.',
  endsTable: true,
} as const
/** A seat is stored in the browser in which the player has joined, and links often open in another one. */
export const SEAT_IN_OTHER_BROWSER_TEXT =
  'Are you playing here already? Your seat is kept in the browser where you joined, perhaps inside your messenger: open the invitation there again.'
const STARTED_TEXT = `This match has already begun. ${SEAT_IN_OTHER_BROWSER_TEXT}`
const STARTED = { ...CLOSED, join: STARTED_TEXT, waitingRoom: STARTED_TEXT } as const
const FORBIDDEN_MEANING = {
  join: "Couldn't join this seat — please refresh and try again.",
  waitingRoom: 'Action rejected by the server — please refresh and try again.',
  seat: 'Action rejected by the server. Please refresh and try again.',
} as const
const WRONG_TOKEN_MEANING: ErrorMeaning = {
  table: 'GENERIC_REJECT',
  waitingRoom: 'Reconnect token invalid — please rejoin from the lobby.',
  seat: 'This table session is no longer valid — please rejoin to take your seat again.',
  endsSeat: true,
}

const ERROR_MEANINGS: Readonly<Record<ErrorCode, ErrorMeaning>> = {
  rateLimited: { table: 'RATE_LIMITED', join: RATE_LIMIT_TEXT, waitingRoom: RATE_LIMIT_TEXT, seat: RATE_LIMIT_TEXT },
  frameTooLarge: { table: 'GENERIC_REJECT' },
  unknownRequest: { table: 'GENERIC_REJECT' },
  invalidRequest: { table: 'GENERIC_REJECT' },
  notAllowed: { table: 'GENERIC_REJECT' },
  serverBusy: { table: 'GENERIC_REJECT' },

  roomNotFound: {
    table: 'GENERIC_REJECT',
    join: 'Table not found — please double-check the code and try again.',
    waitingRoom: TABLE_GONE_TEXT,
    seat: TABLE_GONE_TEXT,
    endsSeat: true,
    endsTable: true,
  },
  roomExists: {
    table: 'GENERIC_REJECT',
    join: 'This table code is already in use — please tap Create again to pick a fresh code.',
    waitingRoom: ACTION_CONFLICT_TEXT,
  },
  roomFull: { table: 'ROOM_FULL', join: TABLE_FULL_TEXT, waitingRoom: SEAT_TAKEN_TEXT },
  seatTaken: { table: 'ROOM_FULL', join: SEAT_TAKEN_TEXT, waitingRoom: SEAT_TAKEN_TEXT },
  boundElsewhere: { table: 'GENERIC_REJECT', join: SEATED_ELSEWHERE_TEXT, waitingRoom: SEATED_ELSEWHERE_TEXT },
  roomClosed: { table: 'ROOM_CLOSED', ...CLOSED },
  roomIdle: { table: 'ROOM_CLOSED', ...CLOSED, waitingRoom: TABLE_IDLE_TEXT, seat: TABLE_IDLE_TEXT },
  placeNeeded: { table: 'ROOM_CLOSED', ...CLOSED, waitingRoom: SERVER_FULL_TEXT, seat: SERVER_FULL_TEXT },
  tableLost: { table: 'ROOM_CLOSED', ...CLOSED, waitingRoom: TABLE_LOST_TEXT, seat: TABLE_LOST_TEXT },
  joinAfterStart: { table: 'ALREADY_STARTED', ...STARTED },
  lobbyOver: { table: 'ALREADY_STARTED', ...CLOSED },
  tokenUnknown: WRONG_TOKEN_MEANING,
  tokenWrong: WRONG_TOKEN_MEANING,
  tokenExpired: {
    table: 'GENERIC_REJECT',
    join: 'This table code has expired.',
    waitingRoom: SESSION_EXPIRED_TEXT,
    seat: SESSION_EXPIRED_TEXT,
    endsSeat: true,
  },
  joinedElsewhere: {
    table: 'GENERIC_REJECT',
    join: AT_OTHER_TABLE_TEXT,
    waitingRoom: MOVED_TEXT,
    seat: MOVED_TEXT,
    endsSeat: true,
  },
  seatElsewhere: { table: 'GENERIC_REJECT', join: ON_OTHER_PAGE_TEXT },
  notSeated: { table: 'PLAYER_NOT_SEATED', ...FORBIDDEN_MEANING },
  badAccessToken: { table: 'GENERIC_REJECT', ...FORBIDDEN_MEANING },
  hostOnly: { table: 'GENERIC_REJECT', ...FORBIDDEN_MEANING },

  hostStarts: { table: 'ONLY_HOST_CAN_START' },
  fourPlayers: { table: 'NEED_FOUR_PLAYERS' },
  allReady: { table: 'NEED_ALL_READY', waitingRoom: 'Somebody is not ready any more.' },
  alreadyStarted: { table: 'ALREADY_STARTED', waitingRoom: ACTION_CONFLICT_TEXT },

  commandIdMissing: { table: 'DUPLICATE_ACTION' },
  questionChanged: { table: 'STALE_TURN' },
  notYourTurn: { table: 'NOT_YOUR_TURN' },
  notABid: { table: 'ILLEGAL_BID' },
  ownTeamHoldsBid: { table: 'PARTNER_BID' },
  bidTooLow: { table: 'BIDDING_MOVED_ON' },
  counterTooLow: { table: 'BIDDING_MOVED_ON' },
  askOutsideWindow: { table: 'BIDDING_MOVED_ON' },
  overbidOver: { table: 'BIDDING_MOVED_ON' },
  counterOver: { table: 'BIDDING_MOVED_ON' },
  callOutsideWindow: { table: 'ACTION_NO_LONGER_VALID' },
  callStands: { table: 'ACTION_NO_LONGER_VALID' },
  counterOutsideWindow: { table: 'STALE_TURN' },
  counterWithoutCall: { table: 'ACTION_NO_LONGER_VALID' },
  noTrumpChoice: { table: 'STALE_TURN' },
  cardIdMissing: { table: 'ILLEGAL_CARD' },
  notYourCard: { table: 'ILLEGAL_CARD' },
  mustFollowSuit: { table: 'ILLEGAL_CARD' },
  trumpLocked: { table: 'ILLEGAL_CARD' },
  movedOn: { table: 'ACTION_NO_LONGER_VALID' },
  mustOpen: { table: 'GENERIC_REJECT' },
}

const meaningOf = ({ reason }: ServerError): ErrorMeaning | undefined => reason && ERROR_MEANINGS[reason]

/** Returns the error that a player at the table sees. The server's own message is never shown there. */
export function mapServerError(serverError: ServerError): { code: ROOM_ERROR_CODE; message: string } {
  const code = meaningOf(serverError)?.table ?? 'GENERIC_REJECT'
  return { code, message: SERVER_ERROR_MESSAGES[code] }
}

export function createErrorMessage({ reason }: ServerError): string {
  if (reason === 'joinedElsewhere') return AT_OTHER_TABLE_TEXT
  return reason === 'rateLimited' ? RATE_LIMIT_TEXT : "We couldn't open the private table. Please try again."
}

export function joinErrorMessage(serverError: ServerError): string {
  const { error = 'Could not join the private room.' } = serverError
  return meaningOf(serverError)?.join ?? `Couldn't join the table — ${error}`
}

/** Shown when the session cannot be confirmed. A player who joined anyway would play the whole match as a guest. */
export const ACCOUNT_UNCONFIRMED_TEXT =
  'Your account does not answer, and a match without it would earn you nothing. Try again in a moment, or sign in anew.'

export const SERVER_UNAVAILABLE = 'Game server unavailable — please check your connection.'

/** Returns the text for an error in the waiting room. `otherwise` is used if the error has no message. */
export function roomErrorMessage(serverError: ServerError, otherwise = 'Reconnect failed'): string {
  return meaningOf(serverError)?.waitingRoom ?? `Server returned: ${serverError.error ?? otherwise}`
}

/** Returns the text for a player who joins in the waiting room. */
export function enterErrorMessage(serverError: ServerError): string {
  const { reason } = serverError
  return reason === 'roomFull' || reason === 'joinedElsewhere' || reason === 'seatElsewhere'
    ? joinErrorMessage(serverError)
    : roomErrorMessage(serverError, "Couldn't join the room.")
}

/** Returns the reason why the server did not give the seat back. */
export function friendlyRoomError(serverError: ServerError): string {
  return meaningOf(serverError)?.seat ?? `Server returned: ${serverError.error ?? 'Reconnect failed'}`
}

export const isFatalRebindError = (serverError: ServerError): boolean => meaningOf(serverError)?.endsSeat ?? false

export const isTableGone = (serverError: ServerError): boolean => meaningOf(serverError)?.endsTable ?? false
