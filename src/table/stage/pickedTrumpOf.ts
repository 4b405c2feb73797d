import type { CardView, TableView } from '../../engine/view/tableView'

/**
 * Returns the card that the player has selected as trump. Some games select it with the bid; others select it after the
 * bidding and mark it in the hand.
 */
export function pickedTrumpOf({ bidUI, hand, trumpPickCandidates }: TableView): CardView | undefined {
  if (bidUI || trumpPickCandidates.length === 0) return bidUI?.pickedTrump
  return hand.find((card) => card.lockedTrump)
}
