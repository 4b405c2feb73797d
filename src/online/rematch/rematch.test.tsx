// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ErrorCode } from '../../engine/wire/errorCodes'
import { REMATCH_WINDOW_MS } from '../../engine/wire/rematch'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomPublicSnapshot, RoomRematch } from '../../engine/wire/roomSnapshots'
import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { voicePrefs } from '../../shell/audio/voicePrefs'
import { NO_FRAMES, readFrame, type SocketFrame } from '../socket/latestFrames'
import type { RequestOutcome } from '../socket/request'
import { RematchModal } from './RematchModal'
import { ResultChatControls } from './ResultChatControls'
import { applyReaction, INITIAL_REMATCH_VOTES, type RematchVoting } from './rematchVoting'
import { useRematchVote } from './useRematchVote'

// The hook's resend timer, the countdown and the modal's ten-second wait run on this fake clock,
// so the tests move time forward themselves instead of waiting.
beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  // Unmounting comes first because the hook then cancels its timer and animation frame, which
  // belong to the fake clock.
  cleanup()
  vi.useRealTimers()
})

/**
 * Takes the votes in seat order, so `votesOf('idle', 'left', …)` gives P1 idle and P2 left.
 */
const votesOf = (...[P1, P2, P3, P4]: RoomRematch['votes']['P1'][]) => ({ P1, P2, P3, P4 })

/** P4 is a bot; P1 is the host. */
function finishedMatch(rematch: RoomRematch): RoomPublicSnapshot {
  const player = { ready: true, botTookOver: false, connected: true, handSize: 0 }
  return {
    roomId: 'TABLE1',
    hostPlayerId: 'P1',
    phase: 'CLOSED',
    revision: 1,
    handNumber: 6,
    players: (['P1', 'P2', 'P3', 'P4'] as const).map((playerId, i) => ({
      ...player,
      playerId,
      displayName: `Guest ${playerId}`,
      teamId: i % 2 ? 'TeamB' : 'TeamA',
      isBot: playerId === 'P4',
    })),
    rematch,
  }
}

/**
 * Renders the hook for one seat with a fake socket. Requests stay pending until `refuse` answers,
 * and `said` is the live list of sent texts, so it keeps growing after the helper has returned.
 */
function vote(localSeatId: 'P1' | 'P2', rematch: RoomRematch) {
  const sentTexts: string[] = []
  // Each request replaces `answer`, so `refuse` settles the latest request and earlier ones stay
  // pending.
  let answer = (_outcome: RequestOutcome) => {}
  let receive = (_frame: SocketFrame) => {}
  const socket = {
    request(frame: RoomRequest) {
      if ('reactionGlyph' in frame) sentTexts.push(frame.reactionGlyph)
      return new Promise<RequestOutcome>((resolve) => {
        answer = resolve
      })
    },
    onFrame: (listener: typeof receive) => {
      receive = listener
      return () => {}
    },
  }
  // Built once outside the render callback, so the hook keeps the same snapshot when it renders
  // again. Later snapshots reach it as frames through `keep`.
  const table = finishedMatch(rematch)
  const { result } = renderHook(() =>
    useRematchVote({ socket, roomId: 'TABLE1', localSeatId, isSignedIn: false, table }),
  )
  return {
    result,
    said: sentTexts,
    // The async `act` lets the state updates and promises that follow a frame settle before the
    // test goes on.
    receive: (frame: object) => act(async () => receive(readFrame(frame, NO_FRAMES))),
    refuse: (reason: ErrorCode) => act(async () => answer({ kind: 'refused', reason })),
    keep: (kept: RoomRematch) =>
      act(async () => receive(readFrame({ publicSnapshot: finishedMatch(kept) }, NO_FRAMES))),
  }
}

it('counts the last vote of each seat, and accepts the first valid room code of the host only', () => {
  const start: RematchVoting = { votes: INITIAL_REMATCH_VOTES, newRoomCode: null }
  // P3's later "no" replaces the "yes". `RM:maybe` is no vote, `host` is no seat, and P2 is not
  // the host. From P1, `bbbbbb` and `CC` are not accepted as codes, ` DDDDDD ` counts without its
  // spaces, and `EEEEEE` comes too late because a code is already set.
  const receivedReactions = [
    ['P2', 'RM:yes'],
    ['P3', 'RM:yes'],
    ['P3', 'RM:no'],
    ['P4', 'RM:maybe'],
    ['host', 'RM:yes'],
    ['P2', 'RC:AAAAAA'],
    ['P1', 'RC:bbbbbb'],
    ['P1', 'RC:CC'],
    ['P1', 'RC: DDDDDD '],
    ['P1', 'RC:EEEEEE'],
  ].reduce((voting, [fromPlayerId, glyph]) => applyReaction(voting, { fromPlayerId, glyph }, 'P1'), start)
  expect(receivedReactions).toEqual({ votes: votesOf('idle', 'confirmed', 'left', 'idle'), newRoomCode: 'DDDDDD' })
})

it('the host’s page sends the code of the next table once, and waits for the server to return it', async () => {
  const before = { votes: votesOf('idle', 'confirmed', 'confirmed', 'confirmed') }
  // The two pages have separate sockets, so the friend learns of the host's vote only when the
  // test delivers it.
  const [host, friend] = [vote('P1', before), vote('P2', before)]
  // This is the fourth confirmed vote. It makes the host's effect run, which generates a code
  // without asking the backend because `isSignedIn` is false.
  await act(async () => host.result.current.castLocalVote('yes'))
  expect(host.said).toEqual(['RM:yes', expect.stringMatching(/^RC:[A-Z2-9]{6}$/)])
  // The host's page remembers its own code for resending but does not use it yet. `newRoomCode`
  // stays null until a frame brings the code back.
  expect(host.result.current.newRoomCode).toBeNull()

  const yes = { type: 'ROOM_REACTION_MESSAGE', reactionId: 1, fromPlayerId: 'P1', sentAt: '' }
  await friend.receive({ ...yes, glyph: 'RM:yes' })
  expect(friend.result.current.allConfirmed).toBe(true)
  // The friend also sees four confirmed votes but sends no code, because its seat is not the
  // host's.
  expect(friend.said).toEqual([])

  // The first snapshot after a reconnect contains no room code. The server has not received the host's message, so the
  // page sends it again.
  await host.keep({ votes: votesOf('confirmed', 'confirmed', 'confirmed', 'confirmed') })
  // The vote is not repeated, as the snapshot contains it. The code is repeated unchanged: a newly
  // generated one could send players to different tables.
  expect(host.said).toEqual(['RM:yes', host.said[1], host.said[1]])
  const roomCode = host.said[1].slice(3)
  for (const page of [host, friend]) {
    await page.keep({ votes: votesOf('confirmed', 'confirmed', 'confirmed', 'confirmed'), roomCode })
    expect(page.result.current.newRoomCode).toBe(roomCode)
  }
})

it('sends the vote again after a rate limit error, and reports a closed table', async () => {
  const { result, said, refuse } = vote('P2', { votes: votesOf('idle', 'idle', 'idle', 'confirmed') })
  await act(async () => result.current.castLocalVote('yes'))
  await refuse('rateLimited')
  // Two seconds are enough for the resend delay of 1500 ms. The vote goes out again because it is
  // still the last one this page has sent.
  await act(() => vi.advanceTimersByTimeAsync(2000))
  expect(said).toEqual(['RM:yes', 'RM:yes'])
  expect(result.current.serverError).toBeNull()
  // This answers the second request. A table that is gone sets the error and starts no timer, so
  // five more seconds add no message.
  await refuse('roomIdle')
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(said).toHaveLength(2)
  expect(result.current.serverError).toMatchObject({ reason: 'roomIdle' })
})

it('keeps the vote of a disconnected player, and starts the countdown with the first human vote', async () => {
  const { result, said, keep } = vote('P2', { votes: votesOf('idle', 'idle', 'idle', 'confirmed') })
  // P4 has confirmed but is a bot, so its vote does not start the countdown and the full window
  // remains.
  act(() => vi.advanceTimersByTime(5000))
  expect(result.current.msRemaining).toBe(REMATCH_WINDOW_MS)
  await act(async () => result.current.castLocalVote('yes'))
  // The server still has P2 as idle, so the page sends the vote again and keeps showing it as
  // confirmed, while it takes over P1's `left` from the same snapshot.
  await keep({ votes: votesOf('left', 'idle', 'idle', 'confirmed') })
  expect(said).toEqual(['RM:yes', 'RM:yes'])
  expect(result.current.votes).toEqual(votesOf('left', 'confirmed', 'idle', 'confirmed'))
  act(() => vi.advanceTimersByTime(12_000))
  // Rounding is needed because the value is updated once per animation frame and can be a few
  // milliseconds old.
  expect(Math.round(result.current.msRemaining / 1000)).toBe(18)
})

it('a page that opens late shows the same remaining time as the others', () => {
  const openPage = (endsInMs: number) =>
    vote('P2', { votes: votesOf('confirmed', 'idle', 'idle', 'confirmed'), endsAtMs: Date.now() + endsInMs }).result
  // The second page opens five seconds after the end. Its remaining time is held at 0 instead of
  // becoming negative.
  const pages = [openPage(12_000), openPage(-5000)]
  act(() => vi.advanceTimersByTime(2000))
  expect(pages.map(({ current }) => Math.round(current.msRemaining / 1000))).toEqual([10, 0])
})

it('the host can start without a friend who does not vote; the friend can follow until the next match starts', async () => {
  const undecidedVotes = votesOf('confirmed', 'confirmed', 'idle', 'confirmed')
  const host = vote('P1', { votes: undecidedVotes })
  await act(async () => host.result.current.startWithoutMissing())
  // The second call does nothing, because the page has already begun to create a room. Otherwise
  // two codes would go out.
  await act(async () => host.result.current.startWithoutMissing())
  expect(host.said).toEqual([expect.stringMatching(/^RC:/)])

  const pressedButtons: string[] = []
  const offers = (
    localSeatId: 'P1' | 'P2' | 'P3',
    hasNextTable = false,
    msRemaining = 0,
    hasNextBegun = false,
    onPlayHere?: () => void,
  ) => {
    // Removes the modal of the previous call, whose buttons would otherwise be found and clicked
    // too.
    cleanup()
    render(
      <RematchModal
        seatVotes={undecidedVotes}
        seatIds={['P1', 'P2', 'P3', 'P4']}
        displayNames={{}}
        localSeatId={localSeatId}
        msRemaining={msRemaining}
        hasNextTable={hasNextTable}
        hasNextBegun={hasNextBegun}
        onPlayHere={onPlayHere}
        onRematchConfirm={() => pressedButtons.push('yes')}
        onLeave={() => pressedButtons.push('table')}
        onLobby={() => pressedButtons.push('lobby')}
        onStartWithoutMissing={localSeatId === 'P1' ? () => pressedButtons.push('on') : undefined}
      />,
    )
    // The "Ready ✓" button has only `aria-disabled`, so it passes this filter and is clicked, but
    // it has no handler and adds nothing to the list.
    const buttons = screen.getAllByRole<HTMLButtonElement>('button').filter(({ disabled }) => !disabled)
    for (const button of buttons) button.click()
    // Returns the recorded clicks in the order of the buttons and empties the list for the next
    // call.
    return pressedButtons.splice(0)
  }
  expect(offers('P1', false, 1000)).toEqual(['table'])
  expect(offers('P1')).toEqual(['on', 'table', 'lobby'])
  expect(offers('P2')).toEqual(['table', 'lobby'])
  // A next table offers the late choices even with 20 seconds left, and P3, who has not voted, can
  // still follow.
  for (const msRemaining of [0, 20_000]) expect(offers('P3', true, msRemaining)).toEqual(['yes', 'table', 'lobby'])
  expect(screen.getByRole('status').textContent).toContain('Your friends have gone on')
  expect(offers('P3', true, 0, true)).toEqual(['table', 'lobby'])
  // With "Play here", the modal hides the button to leave, so `table` is missing.
  expect(offers('P2', true, 0, true, () => pressedButtons.push('here'))).toEqual(['here', 'lobby'])
})

it('shows the votes, and a button to leave if no table is created', () => {
  const modal = (
    seatVotes: RoomRematch['votes'],
    msRemaining?: number,
    freeSeats: RoomRematch['freeSeats'] = [],
    closedBecause = '',
  ) => (
    <RematchModal
      seatVotes={seatVotes}
      seatIds={['P1', 'P2', 'P3', 'P4']}
      displayNames={{ P2: 'Bea' }}
      awaySeats={['P3', 'P4']}
      localSeatId="P1"
      hostName="Bea"
      freeSeats={freeSeats}
      msRemaining={msRemaining}
      onRematchConfirm={() => {}}
      onLeave={() => {}}
      closedBecause={closedBecause}
    />
  )
  const text = () => screen.getByTestId('rematch-modal').textContent
  const { rerender } = render(modal(INITIAL_REMATCH_VOTES))
  expect(text()).toBe(`0OF 4Play again?0 / 4 ready · ${REMATCH_WINDOW_MS / 1000}sYouBeaP3awayP4awayPlay againLeave`)
  rerender(modal(votesOf('confirmed', 'left', 'idle', 'confirmed'), 11_200))
  // 11,200 ms are rounded up to 12 s. P4 is disconnected as well but has voted, so only P3 is
  // marked as away.
  expect(text()).toBe('2OF 4Play again?2 / 4 ready · 1 left · 12s✓You✕BeaP3away✓P4Ready ✓Leave')
  act(() => vi.advanceTimersByTime(200))
  const announcements = [...screen.getByTestId('rematch-votes').children].map((line) => line.textContent)
  // P1's own vote is left out, since only the other players' changes are announced.
  expect(announcements, 'for screen readers').toEqual(['Bea has left', 'P4 is ready'])
  rerender(modal(votesOf('confirmed', 'confirmed', 'idle', 'confirmed'), 0, ['P2']))
  // P2's seat is free, so its confirmed vote does not count and the total drops from 4 to 3.
  expect(text()).toContain('2OF 3Play again?2 / 3 ready · 0s✓You+A computer playerP3away✓P4')
  rerender(modal(votesOf('confirmed', 'confirmed', 'confirmed', 'confirmed'), 0))
  // When all have confirmed, the time being up does not matter. The button to leave appears only
  // after ten seconds without a new table.
  expect(screen.queryByRole('button')).toBeNull()
  act(() => vi.advanceTimersByTime(10_000))
  expect(screen.getByRole('status').textContent).toBe("Waiting for Bea's connection…")
  expect(screen.getByRole('button').textContent).toBe('Leave')
  rerender(modal(INITIAL_REMATCH_VOTES, 0, [], 'Nobody was here.'))
  expect(text()).toContain('This table has closedNobody was here. Open a new one to play on.New tableLobby')
})

it('the button for sound and voices mutes friends also if the sound of the table is off already', () => {
  audioPrefs.update((prefs) => ({ ...prefs, soundOn: false }))
  const talk = { isTrayOpen: false, unreadChats: 0, onToggleTray() {}, onReact() {}, onToggleChat() {} }
  render(<ResultChatControls {...talk} hasVoices hasEnded={false} />)
  const isHeard = () => [audioPrefs.read().soundOn, voicePrefs.read().voicesOn]
  // The button still says "Mute" with the table's sound off, because voices can be heard during a
  // call.
  fireEvent.click(screen.getByRole('button', { name: 'Mute sound and voices' }))
  expect(isHeard()).toEqual([false, false])
  fireEvent.click(screen.getByRole('button', { name: 'Unmute sound and voices' }))
  expect(isHeard()).toEqual([true, true])

  fireEvent.click(screen.getByRole('button', { name: 'Mute sound and voices' }))
  // The button of the next table, which only shows whether the sound is on.
  act(() => void updateAudioPrefs({ soundOn: true }))
  // Muting with this button notes that the voices were on, so turning the sound on elsewhere
  // brings them back.
  expect(isHeard()).toEqual([true, true])
  // Written without that note, as a choice of the player, so the sound alone must not turn the
  // voices on again.
  act(() => voicePrefs.write({ voicesOn: false }))
  act(() => void updateAudioPrefs({ soundOn: true }))
  expect(isHeard(), 'voices that the player has switched off in the settings').toEqual([true, false])
})
