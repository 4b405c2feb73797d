/*
 * Renders a toggle button and, while it is open, a panel that is loaded on demand, both through a
 * portal into the body. The single `open` state drives the panel, the pause of the local matches
 * and the Escape listener. The chip switches that state both ways, while the panel and Escape can
 * only close.
 */
import { memo, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { Button } from '../../shell/controls/Button'
import { LazyDialog } from '../../shell/controls/LazyPart'
import { preloadedComponent } from '../../shell/controls/lazyComponent'
import { pauseLocalMatches } from '../match/pauseLocalMatches'
import { MedalIcon } from './MedalIcon'
import './CardPointsHelper.css'

/**
 * Created once for the module, so each render hands the same object to `LazyDialog`.
 */
const REFERENCE = preloadedComponent(() => import('./CardPointsReference').then((m) => m.CardPointsReference))

const POPOVER_ID = 'practice-cph-popover'

/** A chip at the edge of the table that opens a list with the points of each card. */
export const CardPointsHelper = memo(function CardPointsHelper({ defaultOpen = false }: { defaultOpen?: boolean }) {
  const [open, setOpen] = useState(defaultOpen)
  const close = () => setOpen(false)
  // What `pauseLocalMatches` returns serves as the cleanup of the effect, so the pause ends when
  // the list closes or the chip is unmounted.
  useEffect(() => (open ? pauseLocalMatches() : undefined), [open])

  useEffect(() => {
    // The listener exists only while the list is open, so Escape has no effect here otherwise.
    if (!open) return
    const closeOnEscape = (event: KeyboardEvent) => {
      if (event.key === 'Escape') setOpen(false)
    }
    window.addEventListener('keydown', closeOnEscape)
    return () => window.removeEventListener('keydown', closeOnEscape)
  }, [open])

  const content = (
    <>
      <Button
        className="practice-cph-chip"
        data-testid="practice-card-points-helper"
        data-collapsed={!open}
        data-open={open}
        aria-label="Open card points reference"
        aria-expanded={open}
        aria-controls={POPOVER_ID}
        onClick={() => setOpen(!open)}
      >
        <MedalIcon />
        <span>Points</span>
      </Button>
      {open && <LazyDialog code={REFERENCE} onDismiss={close} props={{ id: POPOVER_ID, onClose: close }} />}
    </>
  )
  // Rendered into the body, because `position: fixed` does not work inside a transformed element.
  return typeof document === 'undefined' ? content : createPortal(content, document.body)
})
