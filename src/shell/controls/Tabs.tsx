import type { KeyboardEvent, ReactNode } from 'react'
import './layout.css'

type TabsProps<Id extends string> = {
  label: string
  /** `name` is the accessible name, for labels that are too short on their own. */
  tabs: readonly { id: Id; label: ReactNode; name?: string; testId?: string }[]
  selected: Id
  onSelect: (id: Id) => void
  /** Id of the element that contains the selected tab's content. */
  panelId?: string
  className?: string
  testId?: string
}

const STEPS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 }

/** A tab list with arrow key navigation. */
export function Tabs<Id extends string>(props: TabsProps<Id>) {
  const { label, tabs, selected, onSelect, panelId, className, testId } = props

  const step = (event: KeyboardEvent<HTMLDivElement>) => {
    const offset = STEPS[event.key]
    if (!offset) return
    event.preventDefault()
    const selectedIndex = tabs.findIndex(({ id }) => id === selected)
    const next = (selectedIndex + offset + tabs.length) % tabs.length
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
