import type { TableView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { isMyTurn } from '../stage/isMyTurn'
import { SuitMark } from '../trick/SuitMark'

/** Tells a player without the led suit what that means. */
export function PlayNoLedPrompt({ view }: { view: TableView }) {
  const { ledSuit, hand, trump } = view
  const cx = useCx()
  if (!isMyTurn(view) || !ledSuit || hand.some((card) => card.suit === ledSuit)) return null
  const isHidden = trump !== null && !trump.revealed
  return (
    <div
      className={cx('pt-note pt-plate pt-no-led')}
      data-testid="play-no-led-prompt"
      data-trump-hidden={isHidden}
      role="status"
      aria-live="polite"
    >
      No <SuitMark suit={ledSuit} /> — {isHidden ? 'tap any card to send closed' : 'play any card'}
    </div>
  )
}
