import type { TableView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { isMyTurn } from '../stage/isMyTurn'
import { lacksLedSuit } from './lacksLedSuit'

/** The text "Your turn", shown where the player's card will lie. Hidden while the table shows another hint. */
export function YourTurnHint({ view }: { view: TableView }) {
  const cx = useCx()
  if (!isMyTurn(view) || lacksLedSuit(view) || view.toast) return null
  return (
    <div className={cx('pt-note pt-plate pt-your-turn')} data-testid="your-turn-note">
      Your turn
    </div>
  )
}
