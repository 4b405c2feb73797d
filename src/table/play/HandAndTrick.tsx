/*
 * Decides from the table view whether the trick area and the player's hand are rendered, and
 * passes both the props derived from it. The two are siblings, so the drag state lives here: the
 * hand reports a card dragged over the trick, and the trick area reacts to it. The announcer, the
 * notes and the focus anchor stay mounted in every phase, even when there are no cards.
 */
import { useContext, useEffect, useState } from 'react'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { FocusAnchor } from '../hand/FocusAnchor'
import { HandZone } from '../hand/HandZone'
import { focusHeadingIfLost } from '../hand/requestFocus'
import { unplayableReasons } from '../hand/unplayableReasons'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { isDealing } from '../stage/isDealing'
import { isMyTurn } from '../stage/isMyTurn'
import { pickedTrumpOf } from '../stage/pickedTrumpOf'
import { COLLECT_TARGETS } from '../stage/tableGeometry'
import { TrickArea } from '../trick/TrickArea'
import { TableAnnouncer } from './TableAnnouncer'
import { TrickNotes } from './TrickNotes'

interface HandAndTrickProps {
  view: TableView
  on: Pick<TableHandlers, 'onPlayCard' | 'onSelectTrumpCard'>
  marksPlayable?: boolean
  suggestedCardId?: string | null
  /**
   * A non-empty text replaces the rule-based explanations and is assigned to every card of the
   * hand.
   */
  reason?: string
  announcesBids: boolean
}

/** The player's hand and the current trick. */
export function HandAndTrick({ view, on, marksPlayable, suggestedCardId, reason, announcesBids }: HandAndTrickProps) {
  const { phase, seats, hand, trick, trickWinner } = view
  const [isDraggedOver, setDraggedOver] = useState(false)
  const isTurn = isMyTurn(view)
  const winnerId = phase === 'TRICK_PAUSE' && trickWinner ? trickWinner.id : null
  // The fallback only matters if the winner has no seat in `seats`. Without a winner, `collectTo`
  // is null and the position is not used.
  const winnerPosition = seats.find((seat) => seat.id === winnerId)?.position ?? 'bottom'
  // An empty trick area is shown if the player has to lead, so that a card can be dragged onto it.
  const hasTrick = (phase === 'PLAYING' || phase === 'TRICK_PAUSE') && (trick.length > 0 || isTurn)
  // `hand` may still contain cards when the results are shown, so the phase is checked as well as
  // the length.
  const hasHand = phase !== 'SCORECARD' && phase !== 'MATCH_END' && hand.length > 0
  const isOnlyShown = useContext(DisplayOnlyContext)
  // Runs after every change of the table, like the same check of the hand, which is missing after its last trick.
  useEffect(() => {
    // A table that is only displayed must not take the focus from the page around it.
    if (!isOnlyShown) focusHeadingIfLost()
  })
  return (
    <>
      {hasTrick && (
        <TrickArea
          trick={trick}
          collectTo={winnerId && COLLECT_TARGETS[winnerPosition]}
          dragDropActive={isDraggedOver}
          winnerOwnerId={winnerId}
          privatePeeks={view.privatePeeks}
        />
      )}
      <TableAnnouncer view={view} announcesBids={announcesBids} />
      <TrickNotes view={view} />
      <FocusAnchor areCardsComing={isDealing(view)} hasCards={hasHand} />
      {hasHand && (
        <HandZone
          cards={hand}
          dealing={isDealing(view)}
          selectedId={pickedTrumpOf(view)?.id}
          isMyTurnActive={isTurn}
          pickingTrump={view.trumpPickCandidates.length > 0}
          onPickTrump={on.onSelectTrumpCard}
          onPlayCard={on.onPlayCard}
          onDragOverChange={setDraggedOver}
          unplayableReasons={
            reason ? Object.fromEntries(hand.map((card) => [card.id, reason])) : unplayableReasons(view)
          }
          marksPlayable={marksPlayable}
          suggestedId={suggestedCardId}
        />
      )}
    </>
  )
}
