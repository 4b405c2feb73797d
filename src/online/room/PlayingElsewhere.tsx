import { Dialog } from '../../shell/controls/Dialog'
import '../../shell/controls/controls.css'
import './PlayingElsewhere.css'

/** Covers the table when the player has moved to another page or device. A tap moves the seat back to this page. */
export function PlayingElsewhere({ onReclaimSeat }: { onReclaimSeat: () => void }) {
  return (
    <Dialog className="elsewhere" label="You are playing on another page" ignoresEscape testId="playing-elsewhere">
      <button type="button" data-testid="playing-elsewhere-here" onClick={onReclaimSeat}>
        <strong className="v-heading">You are playing on another page.</strong>{' '}
        <span className="v-button" data-tone="gold">
          Tap to play here
        </span>
      </button>
    </Dialog>
  )
}
