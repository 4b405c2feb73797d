import type { MatchRewardState } from '../../economy/rewards/useMatchReward'
import { SEATS } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerRefusal } from '../../engine/wire/serverFrames'
import { currentProduct } from '../../shell/product/product'
import type { SeatChatEntry } from '../../table/play/SeatTalk'
import { chatSenderLabel } from '../chat/chatEntries'
import { giveUpSeat } from '../room/giveUpSeat'
import type { HeldSeat } from '../room/privateRoomSession'
import { friendlyRoomError } from '../room/refusals'
import { useWayOut } from '../room/tableHistory'
import type { GameSocket } from '../socket/useGameSocket'
import { useOnce } from '../socket/useOnce'
import { MatchResult } from './MatchResult'
import { RematchModal } from './RematchModal'
import { ResultTalk, type ResultTalkProps } from './ResultTalk'
import { useRematchVote } from './useRematchVote'

interface RematchProps {
  socket: GameSocket
  seat: HeldSeat
  table: RoomPublicSnapshot
  reward: MatchRewardState
  isSignedIn: boolean
  /** The reason why the table has closed, if it has. */
  closing: ServerRefusal | null
  /** The reactions and messages that are currently shown. */
  bubbles: readonly SeatChatEntry[]
  talk: ResultTalkProps
}

/** The overlay after a match: the result, and the vote on a rematch with the same players. */
export function Rematch({ socket, seat, table, reward, isSignedIn, closing, bubbles, talk }: RematchProps) {
  const { roomId, playerId: localSeatId } = seat
  const { votes, newRoomCode, msRemaining, castLocalVote, goOn, refusal } = useRematchVote({
    socket,
    roomId,
    localSeatId,
    isSignedIn,
    table,
  })
  const wayOut = useWayOut()
  const { privateTable, lobby } = currentProduct().routes
  const { freeSeats, hasBegun: hasNextBegun } = table.rematch ?? {}
  // True if this player is expected at the next table. The others may have started the rematch without a player who has
  // left or not voted.
  const isComing = votes[localSeatId] === 'confirmed' && !freeSeats?.includes(localSeatId) && !hasNextBegun
  useOnce(newRoomCode !== null && isComing, () => wayOut(`${privateTable}?join=${newRoomCode}`, { leadsOn: true }))
  const ended = closing ?? refusal
  const displayNames = Object.fromEntries(table.players.map((player) => [player.playerId, player.displayName]))
  const lastWords = talk.unreadChats > 0 ? socket.chatLog.at(-1) : undefined
  async function leaveFor(page: string) {
    await castLocalVote('no')
    await giveUpSeat(socket, seat)
    wayOut(page)
  }
  return (
    <RematchModal
      seatVotes={votes}
      seatIds={SEATS}
      freeSeats={freeSeats}
      displayNames={displayNames}
      awaySeats={table.players.filter(({ connected }) => !connected).map(({ playerId }) => playerId)}
      localSeatId={localSeatId}
      msRemaining={msRemaining}
      onRematchConfirm={() => void castLocalVote('yes')}
      onLeave={() => void leaveFor(privateTable)}
      onLobby={() => void leaveFor(lobby)}
      onGoOn={localSeatId === table.hostPlayerId ? goOn : undefined}
      hasNextTable={newRoomCode !== null}
      hasNextBegun={hasNextBegun}
      isOffline={!socket.isConnected}
      closedBecause={ended ? friendlyRoomError(ended) : undefined}
      reactions={Object.fromEntries(bubbles.map(({ playerId, reactionGlyph }) => [playerId, reactionGlyph]))}
      talk={
        <>
          <div className="rematch-words" aria-live="polite">
            {lastWords && (
              <button type="button" className="v-note v-line" data-testid="result-words" onClick={talk.onToggleChat}>
                <b>{chatSenderLabel(lastWords.fromPlayerId, displayNames)}</b> {lastWords.text}
              </button>
            )}
          </div>
          <ResultTalk {...talk} hasEnded={ended !== null} />
        </>
      }
    >
      <MatchResult table={table} mySeat={localSeatId} reward={reward} isSignedIn={isSignedIn} />
    </RematchModal>
  )
}
