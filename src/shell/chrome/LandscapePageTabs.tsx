import '../controls/layout.css'

type LandscapePageTabsProps = {
  labels: readonly string[]
  current: number
  /** What screen readers call the row. */
  name: string
  onOpen: (index: number) => void
}

/** A row of names, one for each page. */
export function LandscapePageTabs({ labels, current, name, onOpen }: LandscapePageTabsProps) {
  return (
    <div
      className="v-tabs"
      role="tablist"
      aria-label={name}
      data-testid="lp-tabs"
      // The row scrolls under the finger; that is no request for another page.
      onTouchStart={(event) => event.stopPropagation()}
    >
      {labels.map((label, index) => (
        <button
          key={index}
          type="button"
          role="tab"
          className={index === current ? 'lp-tab active' : 'lp-tab'}
          aria-selected={index === current}
          data-testid={`lp-tab-${index}`}
          onClick={() => onOpen(index)}
        >
          {label}
        </button>
      ))}
    </div>
  )
}
