import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { authStore, useAuth } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { SEAT_ELSEWHERE, type ServerRefusal, TABLE_CLOSED } from '../../engine/wire/serverFrames'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { type RequestOutcome, usePendingRequest } from '../socket/usePendingRequest'
import type { HeldSeat } from './privateRoomSession'
import { isFatalRebindError } from './refusals'
import { useNewName } from './useOwnName'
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
  const { session, freshest, store, forget, isSamePlayer } = useStoredSeat(roomId)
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
  const [{ guestId }] = useState(loadOrCreateGuestIdentity)
  const newName = useNewName(isSamePlayer)
  const latestName = useRef(newName)
  latestName.current = newName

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
      const { session } = authStore.getSnapshot()
      const { reconnectToken } = seat
      const renamed = latestName.current(seat)
      const displayName = renamed ?? seat.displayName
      const ownName = renamed ?? seat.ownName

      const settle = (outcome: RequestOutcome) => {
        if (outcome.kind === 'ok') {
          // On another page or device the player may have moved to another seat, or taken another name.
          const { playerId = seat.playerId, reconnectToken: token, reconnectTokenExpiresAt } = outcome.reply
          const told = { playerId, displayName: outcome.reply.displayName ?? displayName, reconnectTokenExpiresAt }
          if (token) keep({ ...seat, ...told, ownName, reconnectToken: token })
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
      // No seat is named: the token says which one it is.
      const request = { requestId, type: 'JOIN_ROOM', roomId: seat.roomId, displayName, reconnectToken } as const
      const returns = !isAskedFor.current
      ask({ ...request, accessToken, guestId, page, returns, renames: renamed !== undefined }, settle)
    },
    [ask, forget, freshest, giveWay, guestId, keep, page, requestPrefix],
  )

  const hasSeat = session !== null
  useLayoutEffect(() => {
    // Counted, since each connection that opens is a stranger to the server.
    isLive.current = isConnected && openedCount > 0
    // Whoever has just joined on it is no stranger, and may have moved on to another seat by now.
    if (hasSeat && isLive.current && !isElsewhere.current && boundOn.current !== openedCount) bind(false)
    return () => clearTimeout(quietRetry.current)
  }, [hasSeat, isConnected, openedCount, bind])

  // Signed in or renamed on another page while this one is at the table: the match is to count for the account, and the
  // others are to read the new name.
  const { status } = useAuth()
  const wasGuest = useRef(false)
  const untoldName = session && binding.kind === 'bound' && newName(session)
  useEffect(() => {
    const hasSignedIn = status === 'authenticated' && wasGuest.current
    wasGuest.current = status === 'anonymous'
    if ((hasSignedIn || untoldName) && isLive.current && !isElsewhere.current) bind(false)
  }, [status, untoldName, bind])

  useSocketFrames(socket, ({ reply }) => {
    if (reply?.requestId === SEAT_ELSEWHERE) giveWay()
    if (reply?.requestId !== TABLE_CLOSED) return
    leave()
    setBinding({ kind: 'refused', isFinal: true, reason: reply.reason, error: reply.error })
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
