/*
 * Checks that error frames and bare error texts lead to the same meaning and to the right wording
 * for each page. The first test sends every known reason through a running server and compares the
 * page's result with regular expressions that work on the text alone. The tables after it need no
 * server: they turn a text into an `ERROR` frame, let `readFrame` find the reason, and pass the
 * result to one of the text functions. Changing a server text can therefore break these tests even
 * if its code stays the same.
 */
import { expect, it, vi } from 'vitest'
import { RequestError } from '../../../server/game/requestError'
import { HANDLERS } from '../../../server/game/requests'
import { NO_LIMITS, withServer } from '../../../server/game/tests/openTable'
import { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { ERROR_TEXTS, isErrorCode } from '../../engine/wire/errorCodes'
import type { ServerError } from '../../engine/wire/serverFrames'
import { NO_FRAMES, readFrame } from '../socket/latestFrames'
import {
  createErrorMessage,
  friendlyRoomError,
  isFatalRebindError,
  joinErrorMessage,
  mapServerError,
} from './errorTexts'

/**
 * Goes through the page's own frame reader, so the tests cover how a reason is recognised too. A
 * frame without a reply gives an empty error.
 */
const errorOfFrame = (frame: object): ServerError => readFrame(frame, NO_FRAMES).reply ?? {}
/** An error of an older server, which sends no error code. */
const errorOfText = (error: string) => errorOfFrame({ type: 'ERROR', requestId: 'any', error })

/** The patterns by which older pages recognise errors. The first match counts. */
const OLDER_PAGE_PATTERNS: readonly (readonly [words: RegExp, code: string])[] = [
  [/commandid is required/, 'DUPLICATE_ACTION'],
  [/rate limit exceeded/, 'RATE_LIMITED'],
  [/stale room revision/, 'STALE_TURN'],
  [/only host can start/, 'ONLY_HOST_CAN_START'],
  [/match already started|cannot join after match start/, 'ALREADY_STARTED'],
  [/four players are required/, 'NEED_FOUR_PLAYERS'],
  [/all players must be ready/, 'NEED_ALL_READY'],
  [/player seat already taken/, 'ROOM_FULL'],
  [/room is closed/, 'ROOM_CLOSED'],
  [/player is not seated/, 'PLAYER_NOT_SEATED'],
  [/invalid first asking bid/, 'ILLEGAL_BID'],
  [/only current asker/, 'NOT_YOUR_TURN'],
  [/same team cannot overbid/, 'PARTNER_BID'],
  [/bid must be higher|(counter-|over)bid window has expired|place_ask is only allowed/, 'BIDDING_MOVED_ON'],
  [/cardid is required|card is not owned by player|close card not in|closed trump card/, 'ILLEGAL_CARD'],
  [/cannot set trump outside playing phase|counter_bid is only allowed/, 'STALE_TURN'],
  [/cannot finalize|call_120 (already active|is only allowed)|counter_bid requires/, 'ACTION_NO_LONGER_VALID'],
  [/./, 'GENERIC_REJECT'],
]
/**
 * Tested against lower-cased texts. A match must coincide with `endsSeat`; a closed room is absent
 * because it ends the table but does not make the device forget the seat.
 */
const OLDER_PAGE_FORGETS = /reconnect token unknown|reconnect token does not match|token expired|room not found/

it('older pages and older servers, which only know the texts, interpret each error in the same way', async () => {
  const reasons = Object.keys(ERROR_TEXTS).filter(isErrorCode)
  // The replaced handler makes the server refuse with any wanted reason: the test passes the
  // reason in the `roomId` field, and the handler throws it back.
  const handler = vi.spyOn(HANDLERS, 'GET_PUBLIC_STATE').mockImplementation((_hall, _link, fields) => {
    const { roomId } = fields as { roomId: (typeof reasons)[number] }
    throw new RequestError(roomId)
  })
  // All reasons are requested in quick succession over one connection, so rate limits are off;
  // otherwise `rateLimited` could replace the expected refusal.
  await withServer({ settings: { rates: NO_LIMITS } }, async ({ port }) => {
    const page = await ScriptedPlayer.connect(port)
    for (const reason of reasons) {
      let refusal: ServerError = {}
      // Set before the request, so that the whole frame is captured, including its reason.
      // `refusal` starts empty in each round, so a missing frame fails the next check.
      page.onFrame = (frame) => {
        refusal = errorOfFrame(frame as object)
      }
      const { error = '' } = await page.ask('GET_PUBLIC_STATE', { roomId: reason })
      expect(refusal).toMatchObject({ reason, error: ERROR_TEXTS[reason] })
      // Here the reason is found from the text alone, so two reasons must not share a text.
      expect(errorOfText(error).reason).toBe(reason)
      const lowerCaseError = error.toLowerCase()
      const code = OLDER_PAGE_PATTERNS.find(([part]) => part.test(lowerCaseError))?.[1]
      // The reason stands on both sides only so that a failure names it.
      expect([reason, mapServerError(refusal).code]).toEqual([reason, code])
      expect([reason, isFatalRebindError(refusal)]).toEqual([reason, OLDER_PAGE_FORGETS.test(lowerCaseError)])
    }
  })
  handler.mockRestore()
})

// The letter case varies on purpose. Where a text fits two codes, as with "not seated" and "room
// is closed", the row fixes which one wins.
it.each([
  ['rate_limited: RATE LIMIT EXCEEDED for you', 'RATE_LIMITED'],
  ['stale room revision 3, now 4', 'STALE_TURN'],
  ['Counterbid must be higher', 'BIDDING_MOVED_ON'],
  ['CALL_120 is only allowed in the high-ask window', 'ACTION_NO_LONGER_VALID'],
  ['COUNTER_BID is only allowed in the high-ask window', 'STALE_TURN'],
  ['Forbidden: player is not seated, room is closed', 'ROOM_CLOSED'],
  ['Action rejected', 'GENERIC_REJECT'],
  ['', 'GENERIC_REJECT'],
])('the table shows the error "%s" as %s', (text, code) => expect(mapServerError(errorOfText(text)).code).toBe(code))

// A full room and a taken seat share one code at the table but read differently here. The last row
// has no joining text, so the server's message is appended.
it.each([
  ['rate_limited: rate limit exceeded', 'Too many quick taps — give the table a moment and try again.'],
  ['Room is FULL: player seat already taken', 'This table is full.'],
  ['Player seat already taken', 'That seat just filled up — please try again, the server will pick a fresh seat.'],
  ['Room is closed', 'This table has already started or closed.'],
  ['Server is busy', "Couldn't join the table — Server is busy"],
])('a joining player reads about "%s"', (error, text) => expect(joinErrorMessage(errorOfText(error))).toBe(text))

it('a host is told to slow down only after too many requests', () => {
  expect(createErrorMessage(errorOfText('RATE-LIMITED'))).toContain('Too many quick taps')
  expect(createErrorMessage(errorOfText('Server is busy'))).toBe(
    "We couldn't open the private table. Please try again.",
  )
})

// The same error can read differently from the joining case: a closed room is "already closed"
// here, not "started or closed".
it.each([
  ['rate_limited: rate limit exceeded', 'Too many quick taps — give the table a moment and try again.'],
  ['Room not found', 'This table no longer exists. The host may have closed it.'],
  ['Room is closed', 'This table has already closed.'],
  ['Reconnect token expired', 'This table session has refreshed — please rejoin to take your seat again.'],
  ['Forbidden: access token not accepted', 'Action rejected by the server. Please refresh and try again.'],
  ['Reconnect token unknown', 'This table session is no longer valid — please rejoin to take your seat again.'],
  ['Server is busy', 'Server returned: Server is busy'],
])('a returning player reads about "%s"', (error, text) => expect(friendlyRoomError(errorOfText(error))).toBe(text))
