// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  initClientQualityTelemetry,
  peekClientQualityTelemetryForTesting,
  resetClientQualityTelemetryForTesting,
} from '../../shell/telemetry/clientQuality'
import { createGameConnection, type GameConnection } from './gameConnection'
import { FakeWebSocket } from './socket.fixture'

let connection: GameConnection
let stop: () => void
/**
 * Looks up the newest socket at each call, so after a reconnect `line()` means the replacement.
 * Tests that need an earlier socket take it from `FakeWebSocket.all`.
 */
const line = FakeWebSocket.newest
const status = () => connection.state().connection.status

// The fake timers and the fake socket have to be in place before `start`, which connects at once
// because of `autoConnect`. The list of sockets is emptied so that each test counts from its own
// first one.
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeWebSocket)
  FakeWebSocket.all = []
  connection = createGameConnection({ url: 'ws://game/ws', autoConnect: true })
  stop = connection.start()
})
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('keeps the id of its tab after a reload, so that the server recognises the earlier connection, but not in a duplicated tab', async () => {
  // Resetting the modules makes the import run the module again, as a page load does: it reads the
  // id from the session storage and removes it there.
  const idOfNextPage = async () => {
    vi.resetModules()
    return (await import('./gameConnection')).createGameConnection({}).page
  }
  const duplicateId = await idOfNextPage()
  expect(duplicateId, 'a duplicated tab has a copy of the session storage').not.toBe(connection.page)
  // Both module instances loaded so far listen to this event and store their id. The duplicate
  // registered its listener last, so its id is the one that remains.
  window.dispatchEvent(new Event('pagehide'))
  expect(await idOfNextPage(), 'the tab after a reload').toBe(duplicateId)
  expect(await idOfNextPage(), 'a duplicate of the reloaded tab').not.toBe(duplicateId)
})

it('reconnects three times after a clean close, then waits for the page', () => {
  line().opens()
  expect(status()).toBe('connected')
  line().ends()
  expect(status()).toBe('reconnecting')
  // `count` is the number of sockets after the attempt. Each attempt starts exactly 2000 ms after
  // the last close: at 1999 ms there is still one socket fewer.
  for (const count of [2, 3, 4]) {
    vi.advanceTimersByTime(1999)
    expect(FakeWebSocket.all.length).toBe(count - 1)
    vi.advanceTimersByTime(1)
    expect(FakeWebSocket.all.length).toBe(count)
    // An error during an attempt uses up that attempt but does not end the series, unlike an error
    // on an open connection in the next test.
    line().ends({ error: true })
  }
  expect(connection.state().connection).toMatchObject({
    status: 'reconnect_failed',
    attemptCount: 3,
    lastError: 'Max reconnect attempts reached',
  })
  connection.retry()
  expect(status()).toBe('connecting')
  // The second call does nothing, because the status is already `connecting` and `retry` acts only
  // on a lost connection. So there are five sockets: the first, three attempts and one retry.
  connection.retry()
  expect(FakeWebSocket.all.length).toBe(5)
  line().opens()
  line().ends()
  vi.advanceTimersByTime(2000)
  line().opens()
  // Three of the six sockets were opened: the first one, the one after `retry` and the one after
  // the last clean close. `openedCount` leaves out failed attempts.
  expect(connection.state()).toMatchObject({ connection: { status: 'reconnected' }, openedCount: 3 })
})

it('leaves the reconnect after a socket error to the page', () => {
  line().opens()
  line().ends({ error: true })
  vi.advanceTimersByTime(60_000)
  expect([status(), FakeWebSocket.all.length]).toEqual(['connection_lost', 1])
})

it('reports each disconnect to operators once, however many attempts follow', () => {
  initClientQualityTelemetry({ appVersion: '1', resolveClient: () => null })
  const reasons = () => peekClientQualityTelemetryForTesting()?.buffer.map((row) => row.error_message)
  // One successful connection that fails, followed by five retries that never open.
  const loseLine = () => {
    line().opens()
    line().ends({ error: true })
    for (let attempt = 0; attempt < 5; attempt += 1) {
      connection.retry()
      line().ends({ error: true })
    }
  }
  loseLine()
  // The loss of the open connection and the failed retries have different reasons, and each reason
  // is reported once.
  expect(reasons()).toEqual(['ws_onerror', 'ws_close_before_connect'])
  // A new socket is needed here, because `loseLine` begins by opening the newest one. That success
  // starts a new disconnect, which adds two more reports.
  connection.retry()
  loseLine()
  expect(reasons()).toHaveLength(4)
  resetClientQualityTelemetryForTesting()
})

it('discards the second frame of a double tap, and delays frames that must not be lost', async () => {
  const frame = { type: 'REACTION_MESSAGE', requestId: 'r', roomId: 'ABC123', reactionGlyph: '👍' } as const
  // The socket is not open yet, so the frame is refused instead of being kept for later.
  expect(connection.send(frame)).toBe(false)
  line().opens()
  line().sent = []
  expect([connection.send(frame), connection.send(frame)]).toEqual([true, true])
  const inTurn = connection.sendQueued({ ...frame, requestId: 'in turn' })
  const state = { type: 'GET_PUBLIC_STATE', requestId: 's', roomId: 'ABC123' } as const
  connection.send(state)
  connection.send(state)
  // The second tap is missing although `send` returned true for it. Both state requests go out,
  // and the queued reaction is still waiting for its turn.
  expect(line().sent.map((frame) => frame.requestId)).toEqual(['r', 's', 's'])
  await vi.advanceTimersByTimeAsync(100)
  expect(await inTurn).toBe(true)
  expect(line().sent.at(-1)?.requestId).toBe('in turn')
})

it('replaces the socket after a long sleep, or when the server stops responding, without waiting for its close', () => {
  const show = (visibilityState: string) => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibilityState as DocumentVisibilityState)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  line().opens()
  line().sent = []
  show('hidden')
  vi.advanceTimersByTime(9000)
  show('visible')
  // After 9 s in the background the socket is kept, and a single frame checks whether it still
  // works.
  expect([line().sent.length, line().closedWith]).toEqual([1, null])
  // Any frame from the server shows that the connection is alive, so the check does not close the
  // socket later.
  line().says({ type: 'PONG', requestId: 'hb' })

  show('hidden')
  vi.advanceTimersByTime(12_000)
  show('visible')
  // After 12 s the socket is closed without a check, and the status changes before the socket has
  // reported its close.
  expect(line().closedWith).toEqual([4000, 'resume-after-background'])
  expect(status()).toBe('reconnecting')
  vi.advanceTimersByTime(2000)
  line().opens()
  const [first, second] = FakeWebSocket.all
  // The close event of the replaced socket arrives only now. It must not disturb the connection
  // that has taken its place.
  first.ends()
  expect(status()).toBe('reconnected')

  // The server sends nothing for 35 s, so the second socket is given up as well, and a third
  // follows after the usual 2000 ms.
  vi.advanceTimersByTime(25_000 + 10_000)
  expect(second.closedWith).toEqual([4000, 'no-answer'])
  vi.advanceTimersByTime(2000)
  expect(FakeWebSocket.all.length).toBe(3)
})

it('passes on every frame in order, before the state is updated', () => {
  line().opens()
  const receivedFrames: unknown[] = []
  // Pairs each frame with the last reply in the state at that moment. Reply 'b' therefore still
  // sees 'a', which shows that listeners run before the update.
  connection.onFrame(({ reply, reaction, chat }) =>
    receivedFrames.push([reply?.requestId ?? reaction?.glyph ?? chat?.text, connection.state().lastReply?.requestId]),
  )
  const chat = { type: 'ROOM_CHAT_MESSAGE', chatId: 1, fromPlayerId: 'P2', text: 'hi', sentAt: 'now' }
  line().says({ type: 'ROOM_STATE', publicSnapshot: { phase: 'LOBBY' } })
  // The snapshot belongs to another room, so it must not replace the stored one. That is why the
  // phase is still 'LOBBY' at the end.
  line().says({ type: 'OK', requestId: 'a', publicSnapshot: { phase: 'PLAYING', roomId: 'another table' } })
  line().says({ type: 'OK', requestId: 'b' })
  line().says({ type: 'ROOM_REACTION_MESSAGE', reactionId: 1, fromPlayerId: 'P2', glyph: '👍', sentAt: 'now' })
  line().says(chat)
  // The same `chatId` again: listeners still get a frame, but without a chat message, which gives
  // the last entry `[undefined, 'b']`.
  line().says(chat)
  expect(receivedFrames).toEqual([
    [undefined, undefined],
    ['a', undefined],
    ['b', 'a'],
    ['👍', 'b'],
    ['hi', 'b'],
    [undefined, 'b'],
  ])
  // Together with message 1 this makes 201 messages. The log holds 200, so the oldest is dropped
  // and the log begins with id 2.
  for (let chatId = 2; chatId <= 201; chatId++) line().says({ ...chat, chatId })
  const { chatLog, lastPublicSnapshot } = connection.state()
  expect([chatLog.length, chatLog[0].chatId, lastPublicSnapshot?.phase]).toEqual([200, 2, 'LOBBY'])
})

it('resolves a request with its own reply only, and reports a reply that comes too late', async () => {
  line().opens()
  const frame = { type: 'SET_READY', requestId: 'ready', roomId: 'ABC123', playerId: 'P2', ready: true } as const
  const confirmed = connection.request(frame)
  // None of these frames may settle the request: a PONG is no reply even with the same id, the OK
  // has another id, and the room state has none.
  for (const other of [
    { type: 'PONG', requestId: 'ready' },
    { type: 'OK', requestId: 'other' },
    { type: 'ROOM_STATE', publicSnapshot: {} },
  ])
    line().says(other)
  line().says({ type: 'OK', requestId: 'ready', playerId: 'P2' })
  expect(await confirmed).toEqual({ kind: 'ok', reply: { type: 'OK', requestId: 'ready', playerId: 'P2' } })

  const refused = connection.request({ ...frame, requestId: 'second' })
  // The second frame of the same type is held back for a moment, so it has to be sent before the
  // server can answer it.
  await vi.advanceTimersByTimeAsync(100)
  line().says({ type: 'ERROR', requestId: 'second', reason: 'lobbyOver', error: 'Room is closed' })
  // `withErrorCode` derives a reason from the text only if the frame has none, so 'lobbyOver'
  // stays despite the text.
  expect(await refused).toEqual({ kind: 'refused', reason: 'lobbyOver', error: 'Room is closed' })

  const onLateReply = vi.fn()
  const late = connection.request({ ...frame, requestId: 'late' }, { onLateReply })
  await vi.advanceTimersByTimeAsync(8000)
  expect(await late).toEqual({ kind: 'unanswered' })
  line().says({ type: 'OK', requestId: 'late' })
  // The request has already ended as `unanswered`. The first late reply is reported to the
  // callback, and a repeated one is ignored.
  line().says({ type: 'OK', requestId: 'late' })
  expect(onLateReply).toHaveBeenCalledOnce()

  const interrupted = connection.request({ ...frame, requestId: 'interrupted' })
  await vi.advanceTimersByTimeAsync(100)
  // Losing the connection settles a waiting request at once, without the 8 s timeout. The request
  // after it ends the same way because no socket is open.
  line().ends()
  expect(await interrupted).toEqual({ kind: 'unanswered' })
  expect(await connection.request({ ...frame, requestId: 'offline' })).toEqual({ kind: 'unanswered' })
})

it('does not send a delayed request on the next connection', async () => {
  line().opens()
  const frame = { type: 'JOIN_ROOM', roomId: 'ABC123', displayName: 'Ana' } as const
  void connection.request({ ...frame, requestId: 'sent' })
  // The first JOIN_ROOM has just been sent, so this one is still waiting when the connection is
  // replaced.
  const delayed = connection.request({ ...frame, requestId: 'delayed' })
  connection.handleOffline()
  expect(await delayed).toEqual({ kind: 'unanswered' })
  connection.handleOnline()
  line().opens()
  // Waits longer than the delay of a held frame, so a request that had survived the change of
  // sockets would show up here.
  await vi.advanceTimersByTimeAsync(200)
  expect(FakeWebSocket.all).toHaveLength(2)
  expect(line().sent.map(({ requestId }) => requestId)).not.toContain('delayed')
})

it('stops reconnecting when the page is closed', () => {
  line().opens()
  line().ends()
  // The clean close has scheduled an attempt in 2000 ms. Stopping has to cancel it, or a second
  // socket would appear.
  stop()
  vi.advanceTimersByTime(10_000)
  expect(FakeWebSocket.all.length).toBe(1)
})

it('repeated pings do not delay the detection of a dead connection', () => {
  line().opens()
  // Pings at 0, 4 and 8 s, checked at 12 s. The wait counts from the first ping; if each ping
  // started it anew, only 4 s of it would have passed.
  for (let requested = 0; requested < 3; requested++) {
    connection.pingServer()
    vi.advanceTimersByTime(4000)
  }
  expect(FakeWebSocket.all[0].closedWith).toEqual([4000, 'no-answer'])
  vi.advanceTimersByTime(2000)
  line().opens()
  connection.pingServer()
  // A ping with a shorter timeout brings the deadline forward, so the socket is closed after 3 s
  // although the ping before it allowed more.
  connection.pingServer(3000)
  vi.advanceTimersByTime(3000)
  expect(FakeWebSocket.all[1].closedWith).toEqual([4000, 'no-answer'])
})

it("converts the server's times to the device's clock, and ignores frames that were delayed", () => {
  const now = Date.now()
  // Seconds from the device's present time, rounded: positive for a deadline ahead, negative for a
  // time in the past.
  const seconds = (timeMs: number | undefined) => Math.round(((timeMs ?? 0) - Date.now()) / 1000)
  const snapshot = (serverTimeMs: number) => {
    const turnTimeout = { deadlineMs: serverTimeMs + 10_000, expectedPlayerId: 'P1' }
    const player = { playerId: 'P2', droppedAtMs: serverTimeMs - 5000 }
    line().says({ type: 'ROOM_STATE', publicSnapshot: { serverTimeMs, turnTimeout, players: [player], handNumber: 3 } })
    const { lastPublicSnapshot: read } = connection.state()
    return [seconds(read?.turnTimeout?.deadlineMs), seconds(read?.players[0].droppedAtMs), read?.handNumber]
  }
  line().opens()
  // The device's clock is 25 s ahead. The first frame was delayed by 3 s, the last one by 4 s.
  expect(snapshot(now - 28_000)).toEqual([10, -5, 3])
  // This frame has no delay and shows the smallest difference between the clocks, 25 s, which is
  // used from here on.
  expect(snapshot(now - 25_000)).toEqual([10, -5, 3])
  // The difference stays 25 s, so the 4 s of delay are missing from the deadline: -29 + 10 + 25 =
  // 6. The time of the drop becomes -29 - 5 + 25 = -9.
  expect(snapshot(now - 29_000)).toEqual([6, -9, 3])
  line().says({ type: 'OK', requestId: 'a', reconnectTokenExpiresAt: new Date(now).toISOString() })
  expect(connection.state().lastReply?.reconnectTokenExpiresAt).toBe(new Date(now + 25_000).toISOString())
  // The device corrects its clock by an hour.
  vi.setSystemTime(now + 3_600_000)
  // The difference is now an hour, too much for a delay, and has to be measured anew. With the old
  // 25 s the deadline would lie almost an hour in the past.
  expect(snapshot(now), 'on the same connection').toEqual([10, -5, 3])
})
