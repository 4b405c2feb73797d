import type { TableView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { isMyTurn } from '../stage/isMyTurn'
import { lacksLedSuit } from './lacksLedSuit'

/** Lies where the player's card will lie, unless the table has something better to say. */
export function YourTurnNote({ view }: { view: TableView }) {
  const cx = useCx()
  if (!isMyTurn(view) || lacksLedSuit(view) || view.toast) return null
  return (
    <div className={cx('pt-note pt-plate pt-your-turn')} data-testid="your-turn-note">
      Your turn
    </div>
  )
}
