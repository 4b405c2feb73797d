import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { authStore, useAuth } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { SEAT_ELSEWHERE, type ServerError, TABLE_CLOSED } from '../../engine/wire/serverFrames'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { type RequestOutcome, usePendingRequest } from '../socket/usePendingRequest'
import { isFatalRebindError } from './errorTexts'
import type { StoredSeat } from './privateRoomSession'
import { useNewName } from './useOwnName'
import { useReclaimSeatOnReturn } from './useReclaimSeatOnReturn'
import { useStoredSeat } from './useStoredSeat'

export type SeatBinding =
  /** This device has no seat at the table. */
  | { kind: 'none' }
  | { kind: 'pending' }
  /** The player uses the seat on this page. The status does not change while the page reconnects. */
  | { kind: 'bound' }
  /** The player uses the seat on another page. This page takes it back only on request. */
  | { kind: 'elsewhere' }
  /** After a final error no further request is sent. */
  | ({ kind: 'refused'; isFinal: boolean } & ServerError)

const SILENT_RETRY_MS = 600

/**
 * Assigns this device's seat to every new connection, before any other request is sent. Call this hook right after
 * `useGameSocket`, in a component whose `key` is the room.
 */
export function useRoomSeat(socket: GameSocket, roomId: string, requestPrefix: 'rebind' | 'gprm-rebind') {
  const { isConnected, openedCount, page } = socket
  const { session, readNewestSeat, store, moveToAccount, forget, isSamePlayer } = useStoredSeat(roomId)
  const [binding, setBinding] = useState<SeatBinding>({ kind: session ? 'pending' : 'none' })
  const isLive = useRef(false)
  /** The number of the connection to which the seat is bound. */
  const boundConnection = useRef(0)
  const isElsewhere = useRef(false)
  /**
   * True while the player is waiting for the seat after opening this page or choosing to play on it. False for requests
   * that the page sends by itself.
   */
  const isRequestedByPlayer = useRef(true)
  const latestOpenedCount = useRef(openedCount)
  latestOpenedCount.current = openedCount
  const retryTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const { send, cancel } = usePendingRequest<RoomRequest<'JOIN_ROOM'>>(socket)
  const [{ guestId }] = useState(loadOrCreateGuestIdentity)
  const newName = useNewName(isSamePlayer)
  const latestName = useRef(newName)
  latestName.current = newName

  const storeSeat = useCallback(
    (next: StoredSeat) => {
      store(next)
      boundConnection.current = latestOpenedCount.current
      isElsewhere.current = false
      isRequestedByPlayer.current = false
      setBinding({ kind: 'bound' })
    },
    [store],
  )

  const forgetSeat = useCallback(() => {
    // Cancels the pending request, because its reply would store the seat again.
    cancel()
    clearTimeout(retryTimer.current)
    forget()
    setBinding({ kind: 'none' })
  }, [cancel, forget])

  /** Called when the player uses the seat on another page. This page then stops requesting the seat. */
  const releaseToOtherPage = useCallback(() => {
    cancel()
    clearTimeout(retryTimer.current)
    isElsewhere.current = true
    setBinding({ kind: 'elsewhere' })
  }, [cancel])

  const bind = useCallback(
    (isRetry: boolean) => {
      clearTimeout(retryTimer.current)
      const seat = readNewestSeat()
      if (!seat) return
      if (isRetry) setBinding({ kind: 'pending' })
      const { session } = authStore.getSnapshot()
      const { reconnectToken } = seat
      const renamed = latestName.current(seat)
      const displayName = renamed ?? seat.displayName
      const ownName = renamed ?? seat.ownName

      const onResult = (outcome: RequestOutcome) => {
        if (outcome.kind === 'ok') {
          // The reply contains the current seat and name, which the player may have changed on another page or device.
          const { playerId = seat.playerId, reconnectToken: token, reconnectTokenExpiresAt } = outcome.reply
          const confirmedSeat = {
            playerId,
            displayName: outcome.reply.displayName ?? displayName,
            reconnectTokenExpiresAt,
          }
          if (token) storeSeat({ ...seat, ...confirmedSeat, ownName, reconnectToken: token })
          else setBinding({ kind: 'bound' })
          return
        }
        // Repeats the request if its reply was lost. After a disconnect this is not necessary, because the next
        // connection binds the seat.
        if (outcome.kind === 'unanswered') {
          if (isLive.current) retryTimer.current = setTimeout(() => bind(isRetry), SILENT_RETRY_MS)
          return
        }
        if (outcome.reason === 'seatElsewhere') {
          releaseToOtherPage()
          return
        }
        const hasNewerToken = readNewestSeat()?.reconnectToken !== reconnectToken
        const isFinal = isFatalRebindError(outcome) && !hasNewerToken
        if (isFinal) forget()
        if (isFinal || isRetry) setBinding({ ...outcome, isFinal })
        else retryTimer.current = setTimeout(() => bind(true), SILENT_RETRY_MS)
      }

      const requestId = newRequestId(requestPrefix)
      const accessToken = session?.access_token
      // The request names no seat: the server finds it by the token.
      const request = { requestId, type: 'JOIN_ROOM', roomId: seat.roomId, displayName, reconnectToken } as const
      const isReturning = !isRequestedByPlayer.current
      send({ ...request, accessToken, guestId, page, returns: isReturning, renames: renamed !== undefined }, onResult)
    },
    [send, forget, readNewestSeat, releaseToOtherPage, guestId, storeSeat, page, requestPrefix],
  )

  const hasSeat = session !== null
  useLayoutEffect(() => {
    // The server does not know which seat a new connection belongs to, so every new connection has to bind the seat
    // again. `openedCount` changes with each new connection.
    isLive.current = isConnected && openedCount > 0
    // Skips the connection over which the player joined, because joining has already bound the seat to that connection.
    if (hasSeat && isLive.current && !isElsewhere.current && boundConnection.current !== openedCount) bind(false)
    return () => clearTimeout(retryTimer.current)
  }, [hasSeat, isConnected, openedCount, bind])

  // Binds the seat again after the player has signed in, which links the match to the account. Also binds it again
  // after the player's name has changed, so that the other players see the new name.
  const { status } = useAuth()
  const wasGuest = useRef(false)
  const unsentName = session && binding.kind === 'bound' && newName(session)
  useEffect(() => {
    const hasSignedIn = status === 'authenticated' && wasGuest.current
    // After a sign-out, the next account on the device may be another player's.
    wasGuest.current = status === 'anonymous' && isSamePlayer()
    if (hasSignedIn) moveToAccount()
    if ((hasSignedIn || unsentName) && isLive.current && !isElsewhere.current) bind(false)
  }, [status, unsentName, bind, moveToAccount, isSamePlayer])

  useSocketFrames(socket, ({ reply }) => {
    if (reply?.requestId === SEAT_ELSEWHERE) releaseToOtherPage()
    if (reply?.requestId !== TABLE_CLOSED) return
    forgetSeat()
    setBinding({ kind: 'refused', isFinal: true, reason: reply.reason, error: reply.error })
  })

  const takeBack = useCallback(() => {
    isRequestedByPlayer.current = false
    bind(false)
  }, [bind])
  useReclaimSeatOnReturn(binding.kind === 'elsewhere', isConnected, takeBack)

  const bindAgain = useCallback(() => {
    // While the seat is in use on another page, this function is called only if the player chooses to play on this
    // page. Otherwise the call may be an automatic retry.
    if (isElsewhere.current) isRequestedByPlayer.current = true
    isElsewhere.current = false
    bind(true)
  }, [bind])

  return { session, binding, storeSeat, forgetSeat, bindAgain }
}
