/*
 * Supplies the parts of a KPI panel that are not tiles: a card for planned content, a list of
 * secondary numbers and a strip of health notes. They fetch nothing and render what the caller
 * passes in. The two data-driven parts take their texts from elsewhere, either from the item specs
 * or from `buildHealthNotes`.
 */
import { type ReactNode, useId, useMemo } from 'react'
import { Card } from '../../shell/controls/Card'
import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import { buildHealthNotes } from './healthNotes'
import type { KnownKpis } from './knownKpis'
import type { KpiItemSpec } from './kpiDiagnostics'
import './KpiNotes.css'

/**
 * The texts in `items` double as React keys, so they must be unique within one panel.
 */
type RoadmapPanelProps = { testId: string; title: string; children: ReactNode; items?: readonly string[] }

/** Describes the planned content of a section, and why it is not available yet. */
export function KpiRoadmapPanel({ testId, title, children, items = [] }: RoadmapPanelProps) {
  // Ties the card to its heading for screen readers. A generated id stays unique when several of
  // these cards are on one page.
  const titleId = useId()
  return (
    <Card className="v-note console-panel kpi-roadmap" role="note" aria-labelledby={titleId} data-testid={testId}>
      <span className="console-eyebrow" aria-hidden="true">
        ROADMAP
      </span>
      <h2 id={titleId}>{title}</h2>
      <p>{children}</p>
      {items.length > 0 && (
        <ul>
          {items.map((item) => (
            <li key={item}>{item}</li>
          ))}
        </ul>
      )}
    </Card>
  )
}

type KpiItemsProps = {
  label: string
  testId?: string
  /**
   * Each spec brings its own `text` function, which gets both the known values and the raw
   * snapshot and returns the finished text.
   */
  items: readonly KpiItemSpec[]
  kpis: KnownKpis
  snapshot: FounderKpiSnapshot | undefined
  /**
   * Only marks the list for styling; the item texts are still computed and rendered while loading,
   * so they must cope with a missing snapshot.
   */
  isLoading: boolean
}

/** Secondary numbers as pairs of label and value. */
export const KpiItems = ({ label, testId, items, kpis, snapshot, isLoading }: KpiItemsProps) => (
  <section aria-label={label} data-testid={testId}>
    <dl className="console-pairs" data-loading={isLoading || undefined}>
      {items.map((item) => (
        <div key={item.testId} data-testid={item.testId}>
          <dt>{item.label}</dt>
          <dd data-testid={`${item.testId}-value`}>{item.text(kpis, snapshot)}</dd>
        </div>
      ))}
    </dl>
  </section>
)

type HealthNotesProps = { snapshot: FounderKpiSnapshot | undefined; isLoading: boolean }

export function HealthNotesStrip({ snapshot, isLoading }: HealthNotesProps) {
  // The hook has to stay above the early return, because React needs the same hooks in the same
  // order on each render. The notes are rebuilt only when the snapshot object changes.
  const notes = useMemo(() => buildHealthNotes(snapshot), [snapshot])
  // Without notes the whole section is dropped, so that no empty labelled region is left for
  // screen readers.
  if (isLoading || notes.length === 0) return null
  return (
    <section className="kpi-health" aria-label="Health notes" data-testid="founder-kpis-health-notes">
      {notes.map(({ id, kind, text }) => (
        <span key={id} className="v-chip" data-tone={kind} data-testid={`founder-kpis-health-note-${id}`}>
          <i className="console-lamp" aria-hidden="true" />
          {text}
        </span>
      ))}
    </section>
  )
}
