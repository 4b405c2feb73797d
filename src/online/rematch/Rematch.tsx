import { useNavigate } from 'react-router'
import type { MatchRewardState } from '../../economy/rewards/useMatchReward'
import { SEATS } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { currentProduct } from '../../shell/product/product'
import type { HeldSeat } from '../room/privateRoomSession'
import type { GameSocket } from '../socket/useGameSocket'
import { useOnce } from '../socket/useOnce'
import { isGuardEntry } from '../table/useLeaveGuard'
import { MatchResult } from './MatchResult'
import { RematchModal } from './RematchModal'
import { useRematchVote } from './useRematchVote'

interface RematchProps {
  socket: GameSocket
  seat: HeldSeat
  table: RoomPublicSnapshot
  reward: MatchRewardState
  isSignedIn: boolean
}

/** Over a finished match: how it ended, and the way to the next one with the same people. */
export function Rematch({ socket, seat, table, reward, isSignedIn }: RematchProps) {
  const { roomId, playerId: localSeatId } = seat
  const { votes, newRoomCode, msRemaining, castLocalVote } = useRematchVote({
    socket,
    roomId,
    localSeatId,
    isSignedIn,
    table,
  })
  const navigate = useNavigate()
  const { privateTable } = currentProduct().routes
  const go = (to: string) => navigate(to, { replace: isGuardEntry() })
  useOnce(newRoomCode !== null, () => go(`${privateTable}?join=${newRoomCode}`))
  return (
    <RematchModal
      seatVotes={votes}
      seatIds={SEATS}
      freeSeats={table.rematch?.freeSeats}
      displayNames={Object.fromEntries(table.players.map((player) => [player.playerId, player.displayName]))}
      localSeatId={localSeatId}
      msRemaining={msRemaining}
      onRematchConfirm={() => void castLocalVote('yes')}
      onLeave={() => void castLocalVote('no').then(() => go(privateTable))}
    >
      <MatchResult table={table} mySeat={localSeatId} reward={reward} isSignedIn={isSignedIn} />
    </RematchModal>
  )
}
