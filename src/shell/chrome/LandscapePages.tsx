import { Children, isValidElement, type ReactNode, type TouchEvent, useEffect, useRef, useState } from 'react'
import { useTopDialog } from '../controls/openDialogs'
import '../controls/layout.css'
import './LandscapePages.css'

type LandscapePagesProps = {
  children?: ReactNode
  initialIndex?: number
  /** When a number, the owner holds the index and hears every request through `onPageChange`. */
  controlledIndex?: number
  onPageChange?: (index: number) => void
  /** Shown when there is one for each page. */
  tabLabels?: readonly string[]
  /** Without arrows, dots and counter. */
  chromeless?: boolean
  totalLabel?: string
  testId?: string
}

const SWIPE_PX = 50

/** Sliders, fields and lists of choices have a use of their own for arrow keys. */
const USES_ARROWS = 'input:not([type=checkbox]), select, textarea, [contenteditable]'
const isAtField = ({ target }: Event) => target instanceof Element && target.matches(USES_ARROWS)

/** Content longer than one screen, as pages side by side instead of a page that scrolls down. */
export function LandscapePages({
  children,
  initialIndex = 0,
  controlledIndex,
  onPageChange,
  tabLabels,
  chromeless = false,
  totalLabel,
  testId = 'landscape-pages',
}: LandscapePagesProps) {
  const pages = Children.toArray(children).filter((child) => isValidElement(child))
  const last = Math.max(0, pages.length - 1)
  const clamp = (index: number) => Math.min(last, Math.max(0, index))

  const [ownIndex, setOwnIndex] = useState(() => clamp(initialIndex))
  const current = clamp(controlledIndex ?? ownIndex)
  // Pages that went away take the index with them; it does not jump when others come back.
  if (controlledIndex === undefined && pages.length > 0 && ownIndex > last) setOwnIndex(last)

  const goTo = (index: number) => {
    const next = clamp(index)
    if (controlledIndex === undefined) setOwnIndex(next)
    onPageChange?.(next)
  }

  const track = useRef<HTMLDivElement>(null)
  const dialog = useTopDialog()
  const isCovered = useRef<() => boolean>(() => false)
  isCovered.current = () => dialog !== null && !dialog.contains(track.current)
  const turn = useRef((_step: number) => {})
  turn.current = (step) => {
    if (pages.length > 0) goTo(current + step)
  }
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (event.defaultPrevented || isCovered.current() || isAtField(event)) return
      if (event.key === 'ArrowLeft') turn.current(-1)
      else if (event.key === 'ArrowRight') turn.current(1)
    }
    window.addEventListener('keydown', onKey)
    return () => window.removeEventListener('keydown', onKey)
  }, [])

  // Focus must not reach a page that is out of view: the browser would drag the track sideways to show it.
  useEffect(() => {
    for (const [index, page] of [...(track.current?.children ?? [])].entries())
      page.toggleAttribute('inert', index !== current)
  })

  const touchStart = useRef<number>(undefined)
  const onTouchEnd = (event: TouchEvent) => {
    const start = touchStart.current
    touchStart.current = undefined
    if (start === undefined) return
    const moved = (event.changedTouches[0]?.clientX ?? start) - start
    if (moved > SWIPE_PX) turn.current(-1)
    else if (moved < -SWIPE_PX) turn.current(1)
  }

  if (pages.length === 0) return <div className="lp-root" data-testid={testId} />
  return (
    <div
      className="lp-root"
      data-testid={testId}
      data-chromeless={chromeless}
      onTouchStart={(event) => {
        touchStart.current = event.touches[0]?.clientX
      }}
      onTouchEnd={onTouchEnd}
    >
      {tabLabels?.length === pages.length && (
        <div
          className="v-tabs"
          role="tablist"
          aria-label={totalLabel || 'Pages'}
          data-testid="lp-tabs"
          // The row scrolls under the finger; that is no request for another page.
          onTouchStart={(event) => event.stopPropagation()}
        >
          {tabLabels.map((label, index) => (
            <button
              key={index}
              type="button"
              role="tab"
              className={index === current ? 'lp-tab active' : 'lp-tab'}
              aria-selected={index === current}
              data-testid={`lp-tab-${index}`}
              onClick={() => goTo(index)}
            >
              {label}
            </button>
          ))}
        </div>
      )}
      <div
        ref={track}
        className="lp-track"
        data-testid="lp-track"
        style={{ transform: `translateX(-${current * 100}%)` }}
      >
        {pages}
      </div>
      {!chromeless && pages.length > 1 && (
        <div className="lp-controls" data-testid="lp-controls">
          <button
            type="button"
            className="lp-arrow"
            aria-label="Previous page"
            data-testid="lp-prev"
            disabled={current === 0}
            onClick={() => goTo(current - 1)}
          >
            ◀
          </button>
          <div className="lp-middle">
            <div className="lp-dots">
              {pages.map((page, index) => (
                <button
                  key={page.key ?? index}
                  type="button"
                  className={index === current ? 'lp-dot active' : 'lp-dot'}
                  aria-label={`Go to page ${index + 1}`}
                  aria-current={index === current || undefined}
                  data-testid={`lp-dot-${index}`}
                  onClick={() => goTo(index)}
                />
              ))}
            </div>
            <div className="v-line lp-counter">
              {current + 1} / {pages.length}
              {totalLabel && ` · ${totalLabel}`}
            </div>
          </div>
          <button
            type="button"
            className="lp-arrow"
            aria-label="Next page"
            data-testid="lp-next"
            disabled={current === last}
            onClick={() => goTo(current + 1)}
          >
            ▶
          </button>
        </div>
      )}
    </div>
  )
}
