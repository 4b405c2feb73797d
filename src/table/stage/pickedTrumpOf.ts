import type { CardView, TableView } from '../../engine/view/tableView'

/** The card that is to become trump: held with a bid, or marked in the hand where it is picked after the bidding. */
export function pickedTrumpOf({ bidUI, hand, trumpPickCandidates }: TableView): CardView | undefined {
  if (bidUI || trumpPickCandidates.length === 0) return bidUI?.pickedTrump
  return hand.find((card) => card.lockedTrump)
}
