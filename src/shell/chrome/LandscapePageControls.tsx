/**
 * Renders the controls of a pager from `pages` and `current` and keeps no state of its own. A
 * press only reports the wanted index through `onOpen`, and the display changes once the parent
 * passes a new `current`. Indexes count from 0 but texts from 1, so index 0 of three pages reads
 * "1 / 3".
 */
type LandscapePageControlsProps = {
  /** Number of pages. */
  pages: number
  /**
   * Must lie between 0 and `pages - 1`. The arrows are disabled only at exactly these two values,
   * and LandscapePages clamps its index before passing it on.
   */
  current: number
  /** Text next to the page counter. */
  label?: string
  onOpen: (index: number) => void
}

/** Previous and next arrows, one dot for each page, and a page counter. */
export function LandscapePageControls({ pages, current, label, onOpen }: LandscapePageControlsProps) {
  return (
    <div className="lp-controls" data-testid="lp-controls">
      <button
        type="button"
        className="lp-arrow"
        aria-label="Previous page"
        data-testid="lp-prev"
        disabled={current === 0}
        onClick={() => onOpen(current - 1)}
      >
        ◀
      </button>
      <div className="lp-middle">
        <div className="lp-dots">
          {Array.from({ length: pages }, (_, index) => (
            <button
              key={index}
              type="button"
              className={index === current ? 'lp-dot active' : 'lp-dot'}
              aria-label={`Go to page ${index + 1}`}
              aria-current={index === current || undefined}
              data-testid={`lp-dot-${index}`}
              onClick={() => onOpen(index)}
            />
          ))}
        </div>
        <div className="v-line lp-counter">
          {current + 1} / {pages}
          {label && ` · ${label}`}
        </div>
      </div>
      <button
        type="button"
        className="lp-arrow"
        aria-label="Next page"
        data-testid="lp-next"
        disabled={current === pages - 1}
        onClick={() => onOpen(current + 1)}
      >
        ▶
      </button>
    </div>
  )
}
