import type { CardView, TableView } from '../../engine/view/tableView'

/**
 * Returns the selected trump card: chosen with the bid, or marked in the hand if the game selects the trump after the
 * bidding.
 */
export function pickedTrumpOf({ bidUI, hand, trumpPickCandidates }: TableView): CardView | undefined {
  if (bidUI || trumpPickCandidates.length === 0) return bidUI?.pickedTrump
  return hand.find((card) => card.lockedTrump)
}
