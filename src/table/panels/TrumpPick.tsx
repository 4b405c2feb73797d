import { SUIT_NAMES } from '../../engine/rules/cards'
import type { CardView } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { SuitGlyph } from '../trick/SuitGlyph'

/** Asks the player to select a trump card from the hand, and shows the selected one. */
export function TrumpPick({ picked }: { picked?: CardView }) {
  const cx = useCx()
  return (
    <p
      className={cx('pt-trump-pick')}
      role="status"
      aria-live="polite"
      data-testid="trump-pick-instruction"
      data-done={picked ? 'true' : undefined}
    >
      {picked ? (
        <>
          <span aria-hidden="true">
            <SuitGlyph suit={picked.suit} />
          </span>{' '}
          {SUIT_NAMES[picked.suit]} will be trump
        </>
      ) : (
        'Tap the card whose suit becomes trump'
      )}
    </p>
  )
}
