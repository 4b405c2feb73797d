import { memo, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { PRACTICE_CARD_POINTS } from '../../engine/practice/practiceTips'
import { CloseButton } from '../../shell/controls/CloseButton'
import './CardPointsHelper.css'

const POPOVER_ID = 'practice-cph-popover'

/** A chip at the table's edge that opens what each card is worth. */
export const CardPointsHelper = memo(function CardPointsHelper({ defaultOpen = false }: { defaultOpen?: boolean }) {
  const [open, setOpen] = useState(defaultOpen)

  useEffect(() => {
    if (!open) return
    const closeOnEscape = (event: KeyboardEvent) => {
      if (event.key === 'Escape') setOpen(false)
    }
    window.addEventListener('keydown', closeOnEscape)
    return () => window.removeEventListener('keydown', closeOnEscape)
  }, [open])

  const content = (
    <>
      <button
        type="button"
        className="practice-cph-chip"
        data-testid="practice-card-points-helper"
        data-collapsed={!open}
        data-open={open}
        aria-label="Open card points reference"
        aria-expanded={open}
        aria-controls={POPOVER_ID}
        onClick={() => setOpen(!open)}
      >
        <span aria-hidden="true">🏅</span>
        <span>Points</span>
      </button>
      {open && <CardPointsReference onClose={() => setOpen(false)} />}
    </>
  )
  // On the body, so that no transformed container of the page moves what is fixed to the screen.
  return typeof document === 'undefined' ? content : createPortal(content, document.body)
})

function CardPointsReference({ onClose }: { onClose: () => void }) {
  return (
    <>
      <div
        className="practice-cph-backdrop"
        data-testid="practice-card-points-helper-backdrop"
        aria-hidden="true"
        onClick={onClose}
      />
      <div
        id={POPOVER_ID}
        className="practice-cph-popover"
        role="dialog"
        aria-modal="false"
        aria-label="Card points reference"
        data-testid="practice-card-points-helper-popover"
      >
        <header className="practice-cph-head">
          <span aria-hidden="true">🏅</span>
          <span className="practice-cph-title">Card Points</span>
          <CloseButton
            inRow
            data-testid="practice-card-points-helper-close"
            aria-label="Close card points reference"
            onClick={onClose}
          />
        </header>
        <div className="practice-cph-body" data-testid="practice-card-points-helper-body">
          {PRACTICE_CARD_POINTS.map(({ rank, points }) => (
            <div key={rank} className="practice-cph-row" data-testid={`practice-cph-row-${rank}`}>
              <span className="practice-cph-rank">{rank}</span>
              <span className="practice-cph-equals">=</span>
              <span className="practice-cph-points">{points}</span>
            </div>
          ))}
        </div>
        <footer className="practice-cph-foot" data-testid="practice-card-points-helper-foot">
          Reference only — no hidden cards shown. Total = 304 across the 32-card deck.
        </footer>
      </div>
    </>
  )
}
