/*
 * Shows the menu of the landing page as a modal dialog that exists only while it is open. Mounting
 * locks scrolling and moves the focus inside, and unmounting undoes both. The backdrop, the close
 * button, Escape and the hook for going back all end in `onClose`, and the parent must then stop
 * rendering the menu.
 */
import { useEffect, useRef } from 'react'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import { LANDING_SCENES, scrollToLandingScene } from './landingScenes'
import './LandingDrawer.css'

/**
 * `activeIndex` is a position in LANDING_SCENES. A value outside the list simply marks no entry.
 */
type LandingDrawerProps = { activeIndex: number; onClose: () => void }

/** Menu of the landing page, with a link to every section. While the menu is open, the page does not scroll. */
export function LandingDrawer({ activeIndex, onClose }: LandingDrawerProps) {
  const closeButton = useRef<HTMLButtonElement>(null)

  useEffect(() => {
    const { style } = document.body
    const previousOverflow = style.overflow
    // Must be read before the focus moves to the close button, or the cleanup would return the
    // focus to a button that is gone.
    const opener = document.activeElement
    style.overflow = 'hidden'
    closeButton.current?.focus({ preventScroll: true })
    return () => {
      // Puts back the inline value found on opening, so a setting made elsewhere survives.
      style.overflow = previousOverflow
      // The active element can be null or not an HTML element, hence the check.
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [])

  useEffect(() => {
    const closeOnEscape = ({ key }: KeyboardEvent) => key === 'Escape' && onClose()
    document.addEventListener('keydown', closeOnEscape)
    // Runs again whenever `onClose` changes, so the listener calls the current callback and never
    // stacks up.
    return () => document.removeEventListener('keydown', closeOnEscape)
  }, [onClose])

  useClosesOnBack(true, onClose)

  /** Scrolls to a section. The menu is closed first, because the page cannot scroll while the menu is open. */
  const goTo = (index: number) => {
    onClose()
    // Leaves React time until the next frame to unmount the menu, whose cleanup restores
    // `overflow`. Index 0, used by the gold button, is the hero section.
    requestAnimationFrame(() => scrollToLandingScene(index))
  }

  return (
    <>
      <div
        className="land-drawer-backdrop"
        data-testid="landing-nav-drawer-backdrop"
        aria-hidden="true"
        onClick={onClose}
      />
      <aside
        id="landing-nav-drawer"
        className="land-drawer"
        data-testid="landing-nav-drawer"
        role="dialog"
        aria-modal="true"
        aria-label="Site navigation"
      >
        <div className="v-heading land-drawer-head">
          <span>VELMORA 304</span>
          <CloseButton
            isInHeading
            ref={closeButton}
            aria-label="Close menu"
            data-testid="landing-nav-drawer-close"
            onClick={onClose}
          />
        </div>
        <Button tone="gold" data-testid="landing-nav-drawer-cta" onClick={() => goTo(0)}>
          ▶ Play Free Now
        </Button>
        <nav aria-label="Sections">
          {LANDING_SCENES.map(({ id, label }, index) => (
            <button
              key={id}
              type="button"
              className={index === activeIndex ? 'is-active' : undefined}
              data-testid={`landing-nav-drawer-${id}`}
              onClick={() => goTo(index)}
            >
              {label}
            </button>
          ))}
        </nav>
      </aside>
    </>
  )
}
