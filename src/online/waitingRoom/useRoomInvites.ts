/*
 * Runs the copy, share and invite actions for one room code and keeps the latest result of each in
 * a single state object, keyed by `copy`, `share` or a seat. An action awaits the clipboard or the
 * share helper, maps the outcome to a status and hands it to `showResult`. That function stores
 * the status and starts a timer which clears it again. Callers read `idle` or `null` for a key
 * that has no result at the moment.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import { copyText } from '../../shell/device/copyText'
import { type ShareOutcome, shareWithFallback } from '../../shell/sharing/shareWithFallback'
import { inviteCodeUrl, privateTableSharePayload, roomInviteSharePayload } from '../../shell/sharing/tableInvites'

export type CopyState = 'idle' | 'copied' | 'failed'
export type ShareState = 'idle' | 'shared' | 'copied' | 'cancelled' | 'failed'
export type SeatInviteStatus = { message: string; tone: 'ok' | 'error' | 'neutral' }
export type RoomInvites = ReturnType<typeof useRoomInvites>

const SHARE_STATES: Readonly<Record<ShareOutcome, ShareState>> = {
  'native-shared': 'shared',
  'web-shared': 'shared',
  copied: 'copied',
  cancelled: 'cancelled',
  failed: 'failed',
}

const SHARED: SeatInviteStatus = { message: 'Invite shared', tone: 'ok' }
const COPIED: SeatInviteStatus = { message: 'Invite link copied', tone: 'ok' }
const CANCELLED: SeatInviteStatus = { message: 'Share cancelled', tone: 'neutral' }
const FAILED: SeatInviteStatus = { message: 'Unable to copy invite — please try again', tone: 'error' }

const SEAT_STATUSES: Readonly<Record<ShareOutcome, SeatInviteStatus>> = {
  'native-shared': SHARED,
  'web-shared': SHARED,
  copied: COPIED,
  cancelled: CANCELLED,
  failed: FAILED,
}

type ActionResults = { copy?: CopyState; share?: ShareState } & { [Seat in SeatId]?: SeatInviteStatus }

/** Copies or shares the room code and invites friends. Shows the result of each action for a few seconds. */
export function useRoomInvites(code: string) {
  const [notes, setNotes] = useState<ActionResults>({})
  const timers = useRef(new Map<keyof ActionResults, ReturnType<typeof setTimeout>>())

  const showResult = useCallback((change: ActionResults, key: keyof ActionResults, durationMs: number) => {
    // A repeated action cancels the earlier timer of its key, which would otherwise clear the
    // newer result too soon: copying at 0 ms and again at 1000 ms keeps the text until 2800 ms,
    // not 1800 ms.
    clearTimeout(timers.current.get(key))
    setNotes((notes) => ({ ...notes, ...change }))
    const forget = () => setNotes((notes) => ({ ...notes, [key]: undefined }))
    timers.current.set(key, setTimeout(forget, durationMs))
  }, [])

  useEffect(() => {
    // The map is created once and only mutated, so this reference also reaches the timers added
    // after mounting.
    const runningTimers = timers.current
    return () => {
      for (const timer of runningTimers.values()) clearTimeout(timer)
    }
  }, [])

  return {
    copyState: notes.copy ?? 'idle',
    shareState: notes.share ?? 'idle',
    seatStatusOf: (seat: SeatId) => notes[seat] ?? null,
    async copy() {
      if (await copyText(code)) showResult({ copy: 'copied' }, 'copy', 1800)
      else showResult({ copy: 'failed' }, 'copy', 4000)
    },
    async share() {
      const outcome = await shareWithFallback({ ...privateTableSharePayload(code), url: inviteCodeUrl(code) })
      showResult({ share: SHARE_STATES[outcome] }, 'share', 2200)
    },
    async inviteTo(seat: SeatId) {
      const payload = roomInviteSharePayload(code, seat, TEAM_OF_SEAT[seat])
      const outcome = await shareWithFallback(payload)
      // A failed share still counts as copied if the invite text reaches the clipboard. A
      // cancelled share copies nothing, since the player chose to stop.
      const isCopiedYet = outcome === 'failed' && (await copyText(payload.text))
      showResult({ [seat]: isCopiedYet ? COPIED : SEAT_STATUSES[outcome] }, seat, 2400)
    },
  }
}
