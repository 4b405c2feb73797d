/*
 * Draws the card points panel with its backdrop and keeps no open state of its own: the parent
 * mounts it to open it and unmounts it once `onClose` is called. The backdrop, the close button
 * and the back navigation all lead to that one callback. The rows use the rank as their key, so a
 * rank may occur only once in the list.
 */
import { PRACTICE_CARD_POINTS } from '../../engine/practice/practiceTips'
import { Card } from '../../shell/controls/Card'
import { CloseButton } from '../../shell/controls/CloseButton'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import { MedalIcon } from './MedalIcon'
import './CardPointsReference.css'

/** A panel that lists the points of each card, above the button that opens it. */
export function CardPointsReference({ id, onClose }: { id: string; onClose: () => void }) {
  // Constantly true, because `CardPointsHelper` mounts this panel only while it is open.
  useClosesOnBack(true, onClose)
  // The total in the footer follows from the rows: 30 + 20 + 11 + 10 + 3 + 2 = 76 points per suit,
  // and four suits make 304. It is fixed text, so it has to be changed together with the points.
  return (
    <>
      <div
        className="practice-cph-backdrop"
        data-testid="practice-card-points-helper-backdrop"
        aria-hidden="true"
        onClick={onClose}
      />
      <Card
        as="div"
        id={id}
        className="practice-cph-popover"
        role="dialog"
        aria-modal="false"
        aria-label="Card points reference"
        data-testid="practice-card-points-helper-popover"
      >
        <header className="practice-cph-head">
          <MedalIcon />
          <span className="practice-cph-title">Card Points</span>
          <CloseButton
            isInHeading
            data-testid="practice-card-points-helper-close"
            aria-label="Close card points reference"
            onClick={onClose}
          />
        </header>
        <div className="practice-cph-body" data-testid="practice-card-points-helper-body">
          {PRACTICE_CARD_POINTS.map(({ rank, points }) => (
            <div key={rank} className="practice-cph-row" data-testid={`practice-cph-row-${rank}`}>
              <span className="practice-cph-rank">{rank}</span>
              <span>=</span>
              <span className="practice-cph-points">{points}</span>
            </div>
          ))}
        </div>
        <footer className="practice-cph-foot" data-testid="practice-card-points-helper-foot">
          Reference only — no hidden cards shown. Total = 304 across the 32-card deck.
        </footer>
      </Card>
    </>
  )
}
