/*
 * Offers a seated player the steps that lead to the match, and the way out. What is shown follows
 * from `room.lobby`, derived from the last snapshot, while `room.pending` marks requests under way
 * and changes labels and locks until it is cleared. Clicks go straight to the methods of `room`.
 * Only two waiting times are measured here, one for a lost connection and one for a full table
 * that is not ready.
 */
import { useState } from 'react'
import { SEAT_HOLD_SECONDS } from '../../engine/wire/absence'
import { Button } from '../../shell/controls/Button'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import { FILL_WITH_BOTS_AFTER_MS } from '../room/hostPreferences'
import { waitingForText } from './lobby'
import type { WaitingRoom } from './useWaitingRoom'
import './RoomActions.css'

/** The buttons of a seated player in the waiting room. The gold button is the next step. */
export function RoomActions({ room }: { room: WaitingRoom }) {
  // `fillsInSeconds` is null while no countdown runs; then `fillsLater` decides whether the rule
  // is explained instead. At 0 neither text appears.
  const { lobby, errors, pending, isConnected, hasSeat, fillsInSeconds, fillsLater } = room
  // The label of the start button tests `freeCount` before `isAllReady`, since a free seat also
  // makes the latter false. With two players seated it reads "Waiting for 2 more…", and the green
  // button offers 2 bots.
  const { isHost, isOpen, isReady, freeCount, isAllReady, canStart, awaits } = lobby
  // Both ways of starting share one pending field, so either request locks the start buttons, and
  // the value tells which one shows the progress text.
  const isStarting = pending.start !== null
  return (
    <div className="room-actions">
      <ErrorText text={errors.seat} testId="private-room-seat-error" />
      <ErrorText text={errors.ready} testId="private-room-ready-error" />
      <ErrorText text={errors.start} testId="private-room-start-error" />
      <div className="v-ways room-actions-row">
        <Button
          className="room-ready"
          tone={isReady ? 'quiet' : 'gold'}
          aria-pressed={isReady}
          disabled={!hasSeat || !isConnected}
          // A button with the attribute `disabled` would lose the focus.
          aria-disabled={pending.ready || undefined}
          data-testid="private-room-ready-toggle"
          onClick={pending.ready ? undefined : room.toggleReady}
        >
          {pending.ready ? 'Updating…' : isReady ? 'Mark not ready' : "I'm ready"}
        </Button>
        {isHost && (
          <Button
            className="room-start"
            tone={canStart ? 'gold' : 'quiet'}
            disabled={!canStart || isStarting}
            data-testid="private-room-start-match"
            onClick={room.start}
          >
            {pending.start === 'START_MATCH'
              ? 'Starting…'
              : freeCount > 0
                ? `Waiting for ${freeCount} more…`
                : isAllReady
                  ? 'Start match'
                  : 'Waiting for everyone to be ready…'}
          </Button>
        )}
        {isHost && isOpen && freeCount > 0 && (
          <Button
            className="room-start-with-bots"
            tone="green"
            aria-label="Start the match with bots filling the empty seats"
            disabled={!hasSeat || !isConnected || isStarting}
            data-testid="private-room-start-with-bots"
            onClick={room.startWithBots}
          >
            {pending.start === 'START_MATCH_WITH_BOTS' ? 'Starting with bots…' : `Start with Bots (${freeCount} bots)`}
          </Button>
        )}
        {isHost && isOpen && isReady && freeCount === 0 && <StartWithoutWaiting room={room} />}
        {!isConnected && <Reconnecting isSeatReserved={isReady || isHost} />}
        {isConnected && isOpen && (awaits || !isHost || (freeCount === 0 && !isAllReady)) && (
          <p className="v-note" role="status" data-testid="private-room-non-host-wait">
            {waitingForText(lobby)}
          </p>
        )}
        {fillsInSeconds !== null && fillsInSeconds > 0 && (
          <p className="v-note" data-testid="private-room-fill-countdown">
            Bots take the free seats in <span translate="no">{fillsInSeconds}s</span>
          </p>
        )}
        {fillsInSeconds === null && fillsLater && (
          <p className="v-note" data-testid="private-room-fill-rule">
            Bots take the free seats {FILL_WITH_BOTS_AFTER_MS / 1000}s after everybody here is ready.
          </p>
        )}
        <Button className="room-leave" disabled={room.isLeaving} data-testid="private-room-leave" onClick={room.leave}>
          {room.isLeaving ? 'Leaving…' : 'Leave room'}
        </Button>
      </div>
    </div>
  )
}

/**
 * Mounted only while the connection is down, so each loss gets a new component and a new waiting
 * time.
 */
function Reconnecting({ isSeatReserved }: { isSeatReserved: boolean }) {
  // Once the hold time has passed, the sentence about the kept seat disappears, as it may no
  // longer be true.
  const isSeatUncertain = useTimePassed(SEAT_HOLD_SECONDS * 1000)
  return (
    <p className="v-note" role="status">
      We're reconnecting.{isSeatReserved && !isSeatUncertain && ' Your seat is kept for you.'}
    </p>
  )
}

/** Lets the host start although a player is not ready, so that one player cannot block the others. */
function StartWithoutWaiting({ room }: { room: WaitingRoom }) {
  const { lobby, pending, isConnected } = room
  // The state keeps the first value, which fixes the end of the wait. Computed on each render, it
  // would move on and never be reached. `RoomActions` mounts this for a ready host at a full
  // table, so a seat that becomes free, or a host who takes back the ready mark, makes the wait
  // start anew.
  const [waitEndsAtMs] = useState(() => Date.now() + FILL_WITH_BOTS_AFTER_MS)
  // The hook stands first so that `||` cannot skip it. With the operands swapped it would not run
  // once everybody is ready, which breaks React's rule of the same hooks on each render.
  if (useSecondsLeft(waitEndsAtMs) !== 0 || lobby.isAllReady) return null
  return (
    <Button
      className="room-start-with-bots"
      tone="green"
      disabled={!isConnected || pending.start !== null}
      data-testid="private-room-start-anyway"
      onClick={room.startWithBots}
    >
      {pending.start === null ? 'Start without waiting' : 'Starting…'}
    </Button>
  )
}

/**
 * A null text renders nothing, so the alert enters the page together with its text.
 */
function ErrorText({ text, testId }: { text: string | null; testId: string }) {
  return text === null ? null : (
    <p className="v-note room-error" role="alert" data-testid={testId}>
      {text}
    </p>
  )
}
