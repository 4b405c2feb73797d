import type { TableView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { isMyTurn } from '../stage/isMyTurn'
import { SuitGlyph } from '../trick/SuitGlyph'
import { lacksLedSuit } from './lacksLedSuit'

/** Tells a player who cannot follow suit which cards can be played. */
export function PlayNoLedPrompt({ view }: { view: TableView }) {
  const { ledSuit, hand, trump } = view
  const { ownerOpensWithTrumpCardOnly } = useRuleProfile()
  const cx = useCx()
  if (!isMyTurn(view) || !ledSuit || !lacksLedSuit(view)) return null
  const isHidden = trump !== null && !trump.revealed
  const trumpCard = ownerOpensWithTrumpCardOnly ? hand.find((card) => card.lockedTrump) : undefined
  const isTrumpLed = trumpCard?.suit === ledSuit
  const ownerText = isTrumpLed
    ? 'your trump card stays locked, send another closed'
    : 'your trump card opens the trump, others go closed'
  return (
    <div
      className={cx('pt-note pt-plate pt-no-led')}
      data-testid="play-no-led-prompt"
      data-trump-hidden={isHidden}
      role="status"
      aria-live="polite"
    >
      {isTrumpLed ? 'No other' : 'No'} <SuitGlyph suit={ledSuit} /> —{' '}
      {trumpCard ? ownerText : isHidden ? 'tap any card to send closed' : 'play any card'}
    </div>
  )
}
