import '../controls/layout.css'

type LandscapePageTabsProps = {
  labels: readonly string[]
  current: number
  /** Accessible name of the tab list. */
  name: string
  onOpen: (index: number) => void
}

/** A row of tabs, one for each page. */
export function LandscapePageTabs({ labels, current, name, onOpen }: LandscapePageTabsProps) {
  return (
    <div
      className="v-tabs"
      role="tablist"
      aria-label={name}
      data-testid="lp-tabs"
      // Swiping scrolls the tab list and must not change the page.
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
