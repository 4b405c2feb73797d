import type { KeyboardEvent, ReactNode } from 'react'
import './layout.css'

type TabsProps<Id extends string> = {
  label: string
  /** `name` is for those who hear the page, where the label alone would say too little. */
  tabs: readonly { id: Id; label: ReactNode; name?: string; testId?: string }[]
  selected: Id
  onSelect: (id: Id) => void
  /** The element that shows the selected one. */
  panelId?: string
  className?: string
  testId?: string
}

const STEPS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 }

/** Parts of a page of which one shows. Arrow keys lead from one to the next, as in every row of tabs. */
export function Tabs<Id extends string>(props: TabsProps<Id>) {
  const { label, tabs, selected, onSelect, panelId, className, testId } = props

  const step = (event: KeyboardEvent<HTMLDivElement>) => {
    const by = STEPS[event.key]
    if (!by) return
    event.preventDefault()
    const place = tabs.findIndex(({ id }) => id === selected)
    const next = (place + by + tabs.length) % tabs.length
    const tab = tabs[next]
    if (!tab) return
    onSelect(tab.id)
    const button = event.currentTarget.children[next]
    if (button instanceof HTMLElement) button.focus()
  }

  return (
    <div
      className={className ? `v-tabs ${className}` : 'v-tabs'}
      role="tablist"
      aria-label={label}
      data-testid={testId}
      onKeyDown={step}
    >
      {tabs.map((tab) => (
        <button
          key={tab.id}
          type="button"
          role="tab"
          aria-label={tab.name}
          aria-selected={tab.id === selected}
          aria-controls={panelId}
          tabIndex={tab.id === selected ? 0 : -1}
          data-testid={tab.testId}
          onClick={() => onSelect(tab.id)}
        >
          {tab.label}
        </button>
      ))}
    </div>
  )
}
