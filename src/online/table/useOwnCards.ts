import { useCallback, useEffect, useRef, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { HAND_OPENING_MS } from '../../table/cinematics/HandOpeningCeremony'
import type { SeatBinding } from '../room/roomSeat'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'

type HandSocket = Pick<GameSocket, 'send' | 'sendQueued' | 'onFrame' | 'lastPublicSnapshot'>

type OwnSeat = {
  /** Changes every time the seat is bound. */
  reconnectToken: string
  roomId: string
  playerId: RoomPrivateSnapshot['selfPlayerId']
}

const CARDS_BEFORE_BIDDING = 3

/** True if the page has the cards of the current hand. */
function hasCurrentHand({ phase }: RoomPublicSnapshot, privateSnapshot: RoomPrivateSnapshot | null): boolean {
  // In the phase `CLOSED`, after scoring, the cards already belong to the next hand.
  return (
    phase !== 'LOBBY' &&
    phase !== 'CLOSED' &&
    (privateSnapshot?.hand.length ?? 0) >= (phase === 'FIRST_ASKING' ? CARDS_BEFORE_BIDDING : 1)
  )
}

/**
 * Returns the part of the table that only this seat may see, such as its cards. The server sends it after every change;
 * the page requests it when a frame may have been lost. Once per hand and per connection the page confirms that it has
 * the cards, because the server starts the bidding only then.
 */
export function useOwnCards(
  socket: HandSocket,
  seat: OwnSeat | null,
  binding: SeatBinding,
): RoomPrivateSnapshot | null {
  const { send, sendQueued, lastPublicSnapshot: table } = socket
  const [privateSnapshot, setPrivateSnapshot] = useState<RoomPrivateSnapshot | null>(null)
  useSocketFrames(socket, ({ privateSnapshot }) => {
    if (privateSnapshot && privateSnapshot.selfPlayerId === seat?.playerId) setPrivateSnapshot(privateSnapshot)
  })

  const roomId = seat?.roomId
  const playerId = seat?.playerId
  const requestCards = useCallback(
    (reason: 'private' | 'private-refetch' | 'private-resync') => {
      if (!roomId || !playerId) return
      send({ type: 'GET_PRIVATE_STATE', requestId: newRequestId(`gprm-${reason}`), roomId, playerId })
    },
    [roomId, playerId, send],
  )

  const boundToken = binding.kind === 'bound' ? seat?.reconnectToken : undefined
  const isBound = boundToken !== undefined
  const handSize = table?.players.find((player) => player.playerId === playerId)?.handSize ?? 0
  // Each of the three keys below triggers one request when it changes.
  const phaseKey = isBound && table && table.phase !== 'LOBBY' && `${table.phase} ${table.handNumber}`
  const missingCardsKey =
    isBound && privateSnapshot && handSize > privateSnapshot.hand.length && `${table?.revision}-${handSize}`
  const confirmationKey =
    isBound && table && hasCurrentHand(table, privateSnapshot) && `${boundToken} ${table.handNumber}`

  useEffect(() => {
    if (boundToken) requestCards('private')
  }, [boundToken, requestCards])
  useEffect(() => {
    if (phaseKey) requestCards('private-refetch')
  }, [phaseKey, requestCards])
  useEffect(() => {
    if (missingCardsKey) requestCards('private-resync')
  }, [missingCardsKey, requestCards])

  // The confirmation starts the bidding, so it is sent after the deal animation.
  const isDealing = table?.phase === 'FIRST_ASKING' && !table.askTimingWindow
  const lastConfirmation = useRef<string>(undefined)
  useEffect(() => {
    if (!confirmationKey || !roomId || !playerId || lastConfirmation.current === confirmationKey) return
    const enter = () => {
      lastConfirmation.current = confirmationKey
      void sendQueued({ type: 'ENTER_LIVE_TABLE', requestId: newRequestId('gprm-enter-live'), roomId, playerId })
    }
    const timer = setTimeout(enter, isDealing ? HAND_OPENING_MS : 0)
    return () => clearTimeout(timer)
  }, [confirmationKey, isDealing, roomId, playerId, sendQueued])

  return privateSnapshot
}
