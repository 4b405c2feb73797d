import type { TableView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { isMyTurn } from '../stage/isMyTurn'

/** Lies where the player's card will lie, unless the table has something better to say. */
export function YourTurnNote({ view }: { view: TableView }) {
  const { ledSuit, hand, toast } = view
  const cx = useCx()
  const lacksSuit = ledSuit !== null && !hand.some((card) => card.suit === ledSuit)
  if (!isMyTurn(view) || lacksSuit || toast) return null
  return (
    <div className={cx('pt-note pt-plate pt-your-turn')} data-testid="your-turn-note">
      Your turn
    </div>
  )
}
