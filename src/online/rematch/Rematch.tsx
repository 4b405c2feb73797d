/*
 * Connects the finished match with the next one. The votes and the new room code come from
 * `useRematchVote`, the state of the rematch from the table's snapshot, and both decide whether
 * the player is moved on, may follow by hand or stays here. `RematchModal` gets the combined
 * result as plain props and shows `MatchResult` inside. Leaving by either button takes the same
 * path, which votes no and gives up the seat.
 */
import type { MatchRewardState } from '../../economy/rewards/useMatchReward'
import { SEATS } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerError } from '../../engine/wire/serverFrames'
import { currentProduct } from '../../shell/product/product'
import { MessageAnnouncer } from '../../table/play/MessageAnnouncer'
import type { SeatChatEntry } from '../../table/play/SeatBubbles'
import { chatSenderLabel } from '../chat/chatEntries'
import { friendlyRoomError } from '../room/errorTexts'
import { giveUpSeat } from '../room/giveUpSeat'
import { type StoredSeat, useLastPrivateRoom } from '../room/privateRoomSession'
import { useLeaveTable, useLeaveTableOnce } from '../room/tableHistory'
import { useReservedSeat } from '../room/useReservedSeat'
import type { GameSocket } from '../socket/useGameSocket'
import { useRunOnce } from '../socket/useRunOnce'
import { MatchResult } from './MatchResult'
import { RematchModal } from './RematchModal'
import { ResultChatControls, type ResultChatControlsProps } from './ResultChatControls'
import { useRematchVote } from './useRematchVote'

interface RematchProps {
  socket: GameSocket
  /**
   * The seat in the finished match. It is compared with the stored seat below, which can change
   * while this overlay is open.
   */
  seat: StoredSeat
  table: RoomPublicSnapshot
  reward: MatchRewardState
  isSignedIn: boolean
  /** The reason why the table has closed, if it has. */
  closing: ServerError | null
  /** The reactions and messages that are currently shown. */
  bubbles: readonly SeatChatEntry[]
  talk: ResultChatControlsProps
}

/** The overlay after a match: the result, and the vote on a rematch with the same players. */
export function Rematch({ socket, seat, table, reward, isSignedIn, closing, bubbles, talk }: RematchProps) {
  const { roomId, playerId: localSeatId } = seat
  const { votes, newRoomCode, msRemaining, castLocalVote, startWithoutMissing, serverError } = useRematchVote({
    socket,
    roomId,
    localSeatId,
    isSignedIn,
    table,
  })
  const leaveTable = useLeaveTable()
  const { privateTable, lobby } = currentProduct().routes
  // Both are undefined while the snapshot has no rematch. The seat then doesn't count as free, and
  // the next match not as begun.
  const { freeSeats, hasBegun: hasNextBegun } = table.rematch ?? {}
  // True if this player has agreed to the rematch and can still join it. The host may have started it without players
  // who had not voted in time.
  const isExpectedAtNextTable = votes[localSeatId] === 'confirmed' && !freeSeats?.includes(localSeatId) && !hasNextBegun
  // The code goes into the address unchecked, so this may be called only when there is one.
  const goToNextTable = () => leaveTable(`${privateTable}?join=${newRoomCode}`, { isRematch: true })
  // The player may have joined another table in another tab, and must not lose the seat there.
  const storedSeat = useLastPrivateRoom()
  // With a seat in ABC123, a stored seat in XYZ789 makes this true. No stored seat at all makes it
  // false, and the player can still move on.
  const isAtOtherTable = storedSeat !== null && storedSeat.roomId !== seat.roomId
  // Takes the player along without a tap.
  useRunOnce(newRoomCode !== null && isExpectedAtNextTable && !isAtOtherTable, goToNextTable)
  // The player may be using the seat in the rematch on another page or device.
  const nextTable = useReservedSeat(socket, hasNextBegun && newRoomCode ? { roomId: newRoomCode } : null)
  // The lookup starts only when the rematch has begun, and by then `isExpectedAtNextTable` is
  // false. So the automatic move and the offer to play here don't apply together.
  const hasNextSeat = nextTable.kind === 'playing' || nextTable.kind === 'rematch-vote'
  // The reason for the closed table takes precedence over an error from the vote. Either one also
  // tells the chat controls that the table has ended.
  const endReason = closing ?? serverError
  const displayNames = Object.fromEntries(table.players.map((player) => [player.playerId, player.displayName]))
  // Shows the newest message only while something is unread. It is undefined if the log is empty.
  const lastMessage = talk.unreadChats > 0 ? socket.chatLog.at(-1) : undefined
  const { isLeaving, leave } = useLeaveTableOnce(async () => {
    // The vote is cast for this seat, so it goes out before the seat is given up.
    castLocalVote('no')
    await giveUpSeat(socket, seat)
  })
  // Goes through all seats rather than the players in the snapshot; a seat without a name is shown
  // by its id.
  const seats = SEATS.map((id) => ({ id, name: displayNames[id] ?? id, isLocalPlayer: id === localSeatId }))
  return (
    <RematchModal
      seatVotes={votes}
      seatIds={SEATS}
      freeSeats={freeSeats}
      displayNames={displayNames}
      awaySeats={table.players.filter(({ connected }) => !connected).map(({ playerId }) => playerId)}
      localSeatId={localSeatId}
      hostName={localSeatId === table.hostPlayerId ? undefined : displayNames[table.hostPlayerId]}
      msRemaining={msRemaining}
      onRematchConfirm={() => castLocalVote('yes')}
      isLeaving={isLeaving}
      onLeave={() => void leave(privateTable)}
      onLobby={() => void leave(lobby)}
      onStartWithoutMissing={localSeatId === table.hostPlayerId ? startWithoutMissing : undefined}
      hasNextTable={newRoomCode !== null}
      hasNextBegun={hasNextBegun}
      onPlayHere={hasNextSeat ? goToNextTable : undefined}
      isOffline={!socket.isConnected}
      closedBecause={endReason ? friendlyRoomError(endReason) : undefined}
      reactions={Object.fromEntries(bubbles.map(({ playerId, reactionGlyph }) => [playerId, reactionGlyph]))}
      chatControls={
        <>
          <MessageAnnouncer seats={seats} messages={bubbles} />
          <div className="rematch-words">
            {lastMessage && (
              <button
                type="button"
                className="v-note v-line"
                data-testid="result-words"
                translate="no"
                onClick={talk.onToggleChat}
              >
                <b>{chatSenderLabel(lastMessage.fromPlayerId, displayNames)}</b> {lastMessage.text}
              </button>
            )}
          </div>
          <ResultChatControls {...talk} hasEnded={endReason !== null} />
        </>
      }
    >
      <MatchResult table={table} mySeat={localSeatId} reward={reward} isSignedIn={isSignedIn} />
    </RematchModal>
  )
}
