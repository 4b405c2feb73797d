/*
 * Shows a banner and a celebration for the winner of a trick while the delayed view is in the
 * trick pause.
 */
import type { TableView } from '../../engine/view/tableView'
import { TrickWinCelebration } from '../cinematics/TrickWinCelebration'
import { Deferred, useNextFrame } from '../stage/nextFrame'
import { TrickWinnerBanner } from '../trick/TrickWinnerBanner'

/** Shows the winner of a trick. Renders two frames later than the cards of the trick. */
export function TrickWinnerNotice({ view }: { view: TableView }) {
  const { phase, seats, trickWinner } = useNextFrame(useNextFrame(view))
  // Both values come from the same delayed view, so the notice also leaves two frames late.
  if (phase !== 'TRICK_PAUSE' || !trickWinner) return null
  // Without a matching seat the banner shows the seat id, and the celebration is omitted.
  const winner = seats.find((seat) => seat.id === trickWinner.id)
  return (
    <>
      <TrickWinnerBanner
        winner={winner?.name || trickWinner.id}
        trickNumber={trickWinner.trickNumber}
        isLocal={winner?.isLocalPlayer ?? false}
      />
      {winner && (
        <Deferred>
          <TrickWinCelebration winnerPosition={winner.position} winnerTeam={winner.team} active />
        </Deferred>
      )}
    </>
  )
}
