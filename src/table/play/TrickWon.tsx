import type { TableView } from '../../engine/view/tableView'
import { TrickWinCelebration } from '../cinematics/TrickWinCelebration'
import { useNextFrame } from '../stage/nextFrame'
import { TrickWinnerBanner } from '../trick/TrickWinnerBanner'

/** Names the winner of the trick that is being collected, a frame after its cards show it. */
export function TrickWon({ view }: { view: TableView }) {
  const { phase, seats, trickWinner } = useNextFrame(view)
  if (phase !== 'TRICK_PAUSE' || !trickWinner) return null
  const winner = seats.find((seat) => seat.id === trickWinner.id)
  return (
    <>
      <TrickWinnerBanner
        winner={winner?.name || trickWinner.id}
        trickNumber={trickWinner.trickNumber}
        isLocal={winner?.isLocalPlayer ?? false}
      />
      {winner && <TrickWinCelebration winnerPosition={winner.position} winnerTeam={winner.team} active />}
    </>
  )
}
