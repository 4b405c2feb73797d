import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { isNumberedGuest } from '../../accounts/guest/guestIdentity'
import { resolveDisplayName } from '../../accounts/session/authUser'
import { authStore, useAuth } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { SEAT_ELSEWHERE, type ServerRefusal } from '../../engine/wire/serverFrames'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { type RequestOutcome, usePendingRequest } from '../socket/usePendingRequest'
import type { HeldSeat } from './privateRoomSession'
import { isFatalRebindError } from './refusals'
import { useStoredSeat } from './useStoredSeat'
import { useTurnBack } from './useTurnBack'

export type SeatBinding =
  /** This device holds no seat at the table. */
  | { kind: 'none' }
  | { kind: 'pending' }
  /** Stays so while a new connection takes the seat again. */
  | { kind: 'bound' }
  /** The player sits on another page. This one takes the seat only when asked to. */
  | { kind: 'elsewhere' }
  /** After a final refusal nothing is asked any more. */
  | ({ kind: 'refused'; isFinal: boolean } & ServerRefusal)

const QUIET_RETRY_MS = 600

/**
 * The seat that this device holds at a table: bound again on every new connection, before anything else is asked on
 * it, with the newest token. Call it right after `useGameSocket`, on a page that is made anew for another room.
 */
export function useRoomSeat(socket: GameSocket, roomId: string, requestPrefix: 'rebind' | 'gprm-rebind') {
  const { isConnected, openedCount, page } = socket
  const { session, latest, freshest, store, forget } = useStoredSeat(roomId)
  const [binding, setBinding] = useState<SeatBinding>({ kind: session ? 'pending' : 'none' })
  const isLive = useRef(false)
  /** The connection that the server knows to sit there. */
  const boundOn = useRef(0)
  const isElsewhere = useRef(false)
  /** The player opened this page, or chose to play here, and has not got the seat yet. */
  const isAskedFor = useRef(true)
  const present = useRef(openedCount)
  present.current = openedCount
  const quietRetry = useRef<ReturnType<typeof setTimeout>>(undefined)
  const { ask, cancel } = usePendingRequest<RoomRequest<'JOIN_ROOM'>>(socket)

  const keep = useCallback(
    (next: HeldSeat) => {
      store(next)
      boundOn.current = present.current
      isElsewhere.current = false
      isAskedFor.current = false
      setBinding({ kind: 'bound' })
    },
    [store],
  )

  const leave = useCallback(() => {
    // An answer still on its way would store the seat again.
    cancel()
    clearTimeout(quietRetry.current)
    forget()
    setBinding({ kind: 'none' })
  }, [cancel, forget])

  /** An open tab that was forgotten would else take the seat from the page in use. */
  const giveWay = useCallback(() => {
    cancel()
    clearTimeout(quietRetry.current)
    isElsewhere.current = true
    setBinding({ kind: 'elsewhere' })
  }, [cancel])

  const bind = useCallback(
    (isRetry: boolean) => {
      clearTimeout(quietRetry.current)
      const seat = freshest()
      if (!seat) return
      if (isRetry) setBinding({ kind: 'pending' })
      const { session, user } = authStore.getSnapshot()
      const { playerId, reconnectToken } = seat
      // A guest who has signed in since then.
      const isNamed = user !== null && isNumberedGuest(seat.displayName)
      const displayName = isNamed ? resolveDisplayName(user, seat.displayName) : seat.displayName

      const settle = (outcome: RequestOutcome) => {
        if (outcome.kind === 'ok') {
          const { reconnectToken: token, reconnectTokenExpiresAt } = outcome.reply
          if (token) keep({ ...(latest.current ?? seat), displayName, reconnectToken: token, reconnectTokenExpiresAt })
          else setBinding({ kind: 'bound' })
          return
        }
        // The next connection asks by itself; on a live one an answer got lost.
        if (outcome.kind === 'unanswered') {
          if (isLive.current) quietRetry.current = setTimeout(() => bind(isRetry), QUIET_RETRY_MS)
          return
        }
        if (outcome.reason === 'seatElsewhere') {
          giveWay()
          return
        }
        const hasNewerToken = freshest()?.reconnectToken !== reconnectToken
        const isFinal = isFatalRebindError(outcome) && !hasNewerToken
        if (isFinal) forget()
        if (isFinal || isRetry) setBinding({ ...outcome, isFinal })
        else quietRetry.current = setTimeout(() => bind(true), QUIET_RETRY_MS)
      }

      const requestId = newRequestId(requestPrefix)
      const accessToken = session?.access_token
      const request = { requestId, type: 'JOIN_ROOM', roomId: seat.roomId, playerId, displayName } as const
      ask({ ...request, reconnectToken, accessToken, page, returns: !isAskedFor.current }, settle)
    },
    [ask, forget, freshest, giveWay, keep, latest, page, requestPrefix],
  )

  const hasSeat = session !== null
  useLayoutEffect(() => {
    // Counted, since each connection that opens is a stranger to the server.
    isLive.current = isConnected && openedCount > 0
    // Whoever has just joined on it is no stranger, and may have moved on to another seat by now.
    if (hasSeat && isLive.current && !isElsewhere.current && boundOn.current !== openedCount) bind(false)
    return () => clearTimeout(quietRetry.current)
  }, [hasSeat, isConnected, openedCount, bind])

  // Signed in on another page while this one waits at the table: the match is to count for the account.
  const { status } = useAuth()
  const wasGuest = useRef(false)
  useEffect(() => {
    if (status === 'authenticated' && wasGuest.current && isLive.current && !isElsewhere.current) bind(false)
    wasGuest.current = status === 'anonymous'
  }, [status, bind])

  useSocketFrames(socket, ({ reply }) => {
    if (reply?.requestId === SEAT_ELSEWHERE) giveWay()
  })

  const takeBack = useCallback(() => {
    isAskedFor.current = false
    bind(false)
  }, [bind])
  useTurnBack(binding.kind === 'elsewhere', isConnected, takeBack)

  const bindAgain = useCallback(() => {
    // A page that was not told to give way may only be trying again by itself.
    if (isElsewhere.current) isAskedFor.current = true
    isElsewhere.current = false
    bind(true)
  }, [bind])

  return { session, binding, keep, leave, bindAgain }
}
