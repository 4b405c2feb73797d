import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import type { AuthStatus } from '../../accounts/session/authRecord'
import { authStore } from '../../accounts/session/authStore'
import { newRequestId } from '../../engine/wire/requestIds'
import { SEAT_ELSEWHERE, SEAT_LOST, type ServerError } from '../../engine/wire/serverFrames'
import { createStore } from '../../shell/hooks/store'
import { playerKey } from '../../shell/storage/storageNamespaces'
import type { GameConnection } from '../socket/gameConnection'
import type { SocketFrame } from '../socket/latestFrames'
import type { RequestOutcome } from '../socket/request'
import { isFatalRebindError } from './errorTexts'
import { hasGivenUp } from './giveUpSeat'
import { type NamedPlayer, newNameFor } from './newNameFor'
import { clearLastPrivateRoom, readLastPrivateRoom, type StoredSeat, saveLastPrivateRoom } from './privateRoomSession'

export type SeatBinding =
  /** This device has no seat at the table. `hasMoved` is true if the player has left it by joining another table. */
  | { kind: 'none'; hasMoved?: boolean }
  | { kind: 'pending' }
  /** The player uses the seat on this page. The status does not change while the page reconnects. */
  | { kind: 'bound' }
  /** The player uses the seat on another page. This page takes it back only on request. */
  | { kind: 'elsewhere' }
  /** After a final error no further request is sent. */
  | ({ kind: 'refused'; isFinal: boolean } & ServerError)

type RoomSeatState = {
  /** The seat that this device has at the table. */
  readonly session: StoredSeat | null
  readonly binding: SeatBinding
}

const isPageVisible = () => document.visibilityState === 'visible'
/** True if the browser has loaded a forgotten tab again, and the player has not used it since. Only Chromium reports this. */
const isReloadedByBrowser = () =>
  'wasDiscarded' in document && document.wasDiscarded === true && !navigator.userActivation?.hasBeenActive

const RETRY_DELAY_MS = 600
/** The delay that gives the server time to notice that the other page has closed. */
const PAGE_CLOSE_DELAY_MS = 1000

/**
 * The player's seat at a table, independent of React. It assigns the seat to every new connection before any other
 * request is sent, because the server does not know which seat a new connection belongs to.
 */
export function createRoomSeat(connection: GameConnection, roomId: string, requestPrefix: 'rebind' | 'gprm-rebind') {
  const storedSeat = readLastPrivateRoom(roomId)
  /** True if the previous page has got the seat over this connection. */
  const isBound = storedSeat !== null && connection.hasSeatAt(roomId)
  const store = createStore<RoomSeatState>({
    session: storedSeat,
    binding: { kind: isBound ? 'bound' : storedSeat ? 'pending' : 'none' },
  })
  const { read, patch: change } = store
  /** The storage namespace of the player at this table. Another player may use the device by now. */
  let namespaceKey = playerKey('')
  let player: NamedPlayer = { kind: 'unknown', name: '' }
  let wasGuest = false
  /** The number of the last connection to which the seat was assigned. */
  let assignedConnection = isBound ? connection.state().openedCount : 0
  /**
   * True while the player is waiting for the seat after opening this page or choosing to play on it. False for requests
   * that the page sends by itself, also if the player has gone to another page in the meantime.
   */
  let isRequestedByPlayer = !isBound && isPageVisible() && !isReloadedByBrowser()
  /** The number of the last request for the seat. The results of earlier requests are ignored. */
  let lastRequest = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  /** True if the player has returned to this page while another page has the seat. */
  let hasReturned = false

  const { isConnected } = connection
  const isElsewhere = () => read().binding.kind === 'elsewhere'
  const isSamePlayer = () => playerKey('') === namespaceKey
  /** Reads the local storage first, because another page of this device may have stored a newer token. */
  const newestSeat = () => (isSamePlayer() && readLastPrivateRoom(roomId)) || read().session

  /** Ends the pending request, whose reply would otherwise change the seat again. */
  function cancelRequest(): void {
    lastRequest += 1
    clearTimeout(timer)
  }

  /** Replaces a stored seat at another table only if the player has just joined this table. */
  function saveSeat(seat: StoredSeat): void {
    const stored = readLastPrivateRoom()
    const isFree = !stored || stored.roomId === roomId || read().session === null
    if (isSamePlayer() && isFree) saveLastPrivateRoom(seat)
  }

  function storeSeat(seat: StoredSeat): void {
    saveSeat(seat)
    assignedConnection = connection.state().openedCount
    isRequestedByPlayer = false
    change({ session: seat, binding: { kind: 'bound' } })
    sendNewName()
  }

  function forgetSeat(binding: SeatBinding = { kind: 'none' }): void {
    cancelRequest()
    if (isSamePlayer() && readLastPrivateRoom(roomId)) clearLastPrivateRoom()
    change({ session: null, binding })
  }

  async function requestSeat(showsProgress: boolean): Promise<void> {
    cancelRequest()
    const request = lastRequest
    const seat = newestSeat()
    if (!seat || hasGivenUp(roomId)) return
    if (showsProgress) change({ binding: { kind: 'pending' } })
    const newName = newNameFor(seat, player, isSamePlayer())
    const requestedSeat = newName === undefined ? seat : { ...seat, displayName: newName, ownName: newName }
    const outcome = await connection.request({
      type: 'JOIN_ROOM',
      requestId: newRequestId(requestPrefix),
      // The request names no seat: the server finds it by the token.
      roomId: seat.roomId,
      displayName: requestedSeat.displayName,
      reconnectToken: seat.reconnectToken,
      accessToken: authStore.getSnapshot().session?.access_token,
      guestId: isSamePlayer() ? loadOrCreateGuestIdentity().guestId : undefined,
      page: connection.page,
      returns: !isRequestedByPlayer,
      renames: newName !== undefined,
    })
    if (request === lastRequest && !hasGivenUp(roomId)) handleOutcome(outcome, requestedSeat, showsProgress)
  }

  function handleOutcome(outcome: RequestOutcome, seat: StoredSeat, showsProgress: boolean): void {
    const retry = (isVisible: boolean) => {
      timer = setTimeout(() => void requestSeat(isVisible), RETRY_DELAY_MS)
    }
    if (outcome.kind === 'ok') {
      // The reply contains the current seat and name, which the player may have changed on another page or device.
      const { playerId = seat.playerId, displayName = seat.displayName, reconnectTokenExpiresAt } = outcome.reply
      const { reconnectToken = seat.reconnectToken } = outcome.reply
      storeSeat({ ...seat, playerId, displayName, reconnectToken, reconnectTokenExpiresAt })
    } else if (outcome.kind === 'unanswered') {
      // After a disconnect, the next connection requests the seat.
      if (isConnected()) retry(showsProgress)
    } else if (outcome.reason === 'seatElsewhere') {
      change({ binding: { kind: 'elsewhere' } })
    } else {
      const hasNewerToken = newestSeat()?.reconnectToken !== seat.reconnectToken
      const isFinal = isFatalRebindError(outcome) && !hasNewerToken
      // Older servers do not report that the player has joined another table in another tab.
      const stored = isSamePlayer() ? readLastPrivateRoom() : null
      const hasMoved =
        outcome.reason === 'joinedElsewhere' ||
        (outcome.reason === 'tokenUnknown' && stored !== null && stored.roomId !== roomId)
      if (isFinal) forgetSeat(hasMoved ? { kind: 'none', hasMoved } : { ...outcome, isFinal })
      else if (showsProgress) change({ binding: { ...outcome, isFinal } })
      else retry(true)
    }
  }

  function handleConnection(): void {
    const { openedCount } = connection.state()
    if (!isConnected() || openedCount === assignedConnection) return
    assignedConnection = openedCount
    if (isElsewhere()) reclaimSeat()
    else if (read().session) void requestSeat(false)
  }

  function handleFrame({ reply }: SocketFrame): void {
    if (reply?.requestId === SEAT_ELSEWHERE) {
      cancelRequest()
      change({ binding: { kind: 'elsewhere' } })
    } else if (
      reply?.requestId === SEAT_LOST &&
      // The second reason is that of older servers.
      (reply.reason === 'joinedElsewhere' || reply.reason === 'tokenUnknown')
    ) {
      // If the player has joined the other table in another tab, that tab replaces the stored seat. This tab may not see
      // the new one yet, so it must not delete it.
      cancelRequest()
      change({ session: null, binding: { kind: 'none', hasMoved: true } })
    } else if (reply?.requestId === SEAT_LOST) {
      forgetSeat({ kind: 'refused', isFinal: true, reason: reply.reason, error: reply.error })
    }
  }

  /**
   * Requests the seat shortly after the player has returned to this page. The other page may have been closed, and the
   * match would continue without the player. If it is still open, the server rejects the request.
   */
  function reclaimSeat(): void {
    if (!isElsewhere()) return
    clearTimeout(timer)
    if (!hasReturned || !isConnected()) return
    timer = setTimeout(() => {
      hasReturned = false
      isRequestedByPlayer = false
      void requestSeat(false)
    }, PAGE_CLOSE_DELAY_MS)
  }

  function handleVisibility(): void {
    if (!isPageVisible()) isRequestedByPlayer = false
    hasReturned = isElsewhere() && isPageVisible()
    reclaimSeat()
  }

  /** Requests the seat again after the player's name has changed, so that the other players see the new name. */
  function sendNewName(): void {
    const { session, binding } = read()
    if (session && binding.kind === 'bound' && isConnected() && newNameFor(session, player, isSamePlayer()))
      void requestSeat(false)
  }

  return {
    state: read,
    subscribe: store.subscribe,
    /** Starts to assign the seat. Returns the function that stops it. */
    start(): () => void {
      const stops = [connection.subscribe(handleConnection), connection.onFrame(handleFrame)]
      document.addEventListener('visibilitychange', handleVisibility)
      return () => {
        for (const stop of stops) stop()
        document.removeEventListener('visibilitychange', handleVisibility)
        cancelRequest()
      }
    },
    storeSeat,
    forgetSeat: () => forgetSeat(),
    /** Called when the player chooses to play on this page, and for automatic retries. */
    bindAgain(): void {
      if (isElsewhere()) isRequestedByPlayer = true
      void requestSeat(true)
    },
    /** Called when the player has signed in or out, or has a new name. */
    setPlayer(status: AuthStatus, nextPlayer: NamedPlayer): void {
      player = nextPlayer
      const hasSignedIn = status === 'authenticated' && wasGuest
      // After a sign-out, the next account on the device may be another player's.
      wasGuest = status === 'anonymous' && isSamePlayer()
      if (!hasSignedIn) {
        sendNewName()
        return
      }
      // The next page reads only the data of the account.
      namespaceKey = playerKey('')
      const { session } = read()
      if (session) saveSeat(session)
      // The server links the seat to the account.
      if (isConnected() && !isElsewhere()) void requestSeat(false)
    },
  }
}
