/*
 * Arranges one key figure as a card: a medallion, a heading with the large value and a line below
 * it, then a list of labelled details. The caller supplies finished content, and the facts appear
 * in the order given.
 */
import type { ReactNode } from 'react'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import type { HubCardId } from './hubCards'
import './FigurePanel.css'

/**
 * `id` must be unique within a panel, because it is both the React key and the end of the test id.
 */
type Fact = { readonly id: string; readonly label: string; readonly value: string }

type FigurePanelProps = {
  id: HubCardId
  medallion: ReactNode
  eyebrow: string
  value: ReactNode
  sub: ReactNode
  facts: readonly Fact[]
  /** Note below the details. */
  children?: ReactNode
}

/** Panel with a large number and its details. */
export function FigurePanel({ id, medallion, eyebrow, value, sub, facts, children }: FigurePanelProps) {
  // Start of the test ids in this panel: the card `xp` gives `progression-detail-xp-value` for its
  // large number.
  const testId = `progression-detail-${id}`
  return (
    <div className="figure-panel">
      <Card className="figure-chamber" data-testid={`${testId}-hero`} data-variant={id}>
        <div className="figure-medallion">{medallion}</div>
        <div className="figure-head">
          <Eyebrow>{eyebrow}</Eyebrow>
          <strong className="v-polished figure-value" data-testid={`${testId}-value`}>
            {value}
          </strong>
          <p>{sub}</p>
        </div>
        <dl className="v-figures figure-facts">
          {facts.map((fact) => (
            <div key={fact.id} className="v-row" data-testid={`${testId}-chip-${fact.id}`}>
              <dt>{fact.label}</dt>
              <dd>{fact.value}</dd>
            </div>
          ))}
        </dl>
      </Card>
      {children}
    </div>
  )
}
